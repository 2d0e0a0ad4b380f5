import { request } from '#client/core/http/httpClient.ts'
import type { OwnCallView } from '#common/calls/functions.ts'
import type { PublicMeeting } from '#common/meetings/publicMeeting.ts'

const pathOf = (token: string) => `/public/meetings/${encodeURIComponent(token)}`

/** Meetings as whoever has a link to one sees them. */
export const publicMeetings = {
  get: async (token: string, signal: AbortSignal) =>
    (await request<{ meeting: PublicMeeting }>('GET', pathOf(token), undefined, undefined, { signal, timeout: 30_000 }))
      .meeting,
  /** The token opens the call of the meeting for whoever has no account that would. */
  join: (token: string, visitor: { displayName: string; email: string }) =>
    request<OwnCallView & { callToken?: string }>('POST', `${pathOf(token)}/join`, visitor, undefined, {
      timeout: 45_000,
    }),
}
