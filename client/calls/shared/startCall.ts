import type { CallScope } from '#common/calls/records.ts'

export interface CallStart {
  scopeType: CallScope
  scopeId: string
  /** Who or what is called, as it shows to all. */
  label: string
  isVideo: boolean
  /** By e-mail. */
  invitees: string[]
}

/** Calls people from anywhere. What it takes loads only then. */
export const startCall = async (start: CallStart) => (await import('#client/calls/call/calls.ts')).start(start)
