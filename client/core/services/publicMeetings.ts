import { at, type CallOptions, read, send } from '#client/core/services/serviceCalls.ts'

/** Meetings that anybody can join who has their link. */
export const publicMeetings = {
  get: (code: string, { signal }: Pick<CallOptions, 'signal'> = {}) =>
    read(at`/public/meetings/${code}`, undefined, { signal, timeout: 30_000 }),
  join: (code: string, guest?: object) => send('POST', at`/public/meetings/${code}/join`, guest, { timeout: 45_000 }),
}
