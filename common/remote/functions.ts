import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Session = { session: RecordOf<'RemoteSession'> }
type OfSession<Input = object> = Input & { sessionId: string }

/** The caller wants to show their screen. One other person gets in with the code, once and for a short time. */
export const openRemoteSession = change<(input: object) => Session & { code: string }>()

/** The caller wants to see the screen of whoever has given them the code. */
export const joinRemoteSession = read<(input: { code: string }) => Session>({ isAccountWide: true, isDirect: true })

/** For its two people, wherever they are: some of those who help are in no workspace. */
export const getRemoteSession = read<(input: OfSession) => Session>({ isAccountWide: true, isDirect: true })

/** Asks somebody of the same workspace whether they want help. */
export const requestRemoteSupport = change<(input: { email: string }) => Session>()

/** The same from somebody who runs the platform. */
export const offerRemoteSupport = change<(input: { email: string; workspace_id: string }) => Session>()

export const respondToRemoteRequest = change<(input: OfSession<{ accepted: boolean }>) => Session>({ cooldownMs: 0 })

/** Either of the two ends it, whether it has begun or not. */
export const endRemoteSession = change<(input: OfSession) => Session>({ cooldownMs: 0 })
