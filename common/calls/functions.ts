import type { CallScope } from '#common/calls/records.ts'
import { type AnswerOf, change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { MeetingSettings } from '#common/meetings/records.ts'

export interface CallView {
  call: RecordOf<'CallSession'>
  participants: RecordOf<'CallParticipant'>[]
  /** So many milliseconds are left until a recording begins, whatever the clocks of devices say. */
  recordsInMs?: number
  /** Of a meeting: what its organizer lets people do there. */
  meeting?: { settings: MeetingSettings; organizer_email: string }
}
/** `email` is the caller, as the others see them. */
export type OwnCallView = CallView & { email: string }
/** With what people have written there, the newest last. */
export type CallWithChat = CallView & { messages: RecordOf<'CallMessage'>[] }
type OfCall<Input = object> = Input & { callId: string }

/** Rings at these people, by e-mail. Where a call runs in the same place already, the caller joins that one (`reused`). */
export const startCall =
  change<
    (input: {
      scopeType: CallScope
      scopeId: string
      scopeLabel?: string
      isVideo: boolean
      invitees: string[]
    }) => OwnCallView & { reused: boolean }
  >()

/** Answers, or joins a call that runs. Whoever has lost their connection comes back in the same way. */
export const callAccept = change<(input: OfCall) => OwnCallView>({ cooldownMs: 0 })
export const callDecline = change<(input: OfCall) => object>({ cooldownMs: 0 })

/**
 * The caller leaves. Between two people that is the end for both; elsewhere the last one out ends the call. `isMoving`: for another
 * call, so that the tab or device that is in this one does not come back to it.
 */
export const callEnd = change<(input: OfCall<{ isMoving?: boolean }>) => object>({ cooldownMs: 0 })

/** The calls in which the caller takes part, whichever tab or device that is. */
export const listOwnCalls = read<(input: object) => { calls: CallView[] }>({ isAccountWide: true, staleIfError: false })

/**
 * Rings at somebody else, or once more at somebody who has not answered. With a reason why it can not wait it rings at
 * somebody who focuses too, where their workspace allows it. The reason may be empty.
 */
export const callInvite = change<(input: OfCall<{ email: string; urgentReason?: string }>) => CallView>({
  cooldownMs: 0,
})

/** Writes to all who are in the call, the caller among them. */
export const callSay = change<(input: OfCall<{ text: string }>) => RecordOf<'CallMessage'>>({ cooldownMs: 0 })

/** By which servers browsers find a way to each other, and for how long these let this person through. */
export const getIceServers = read<
  (input: object) => { iceServers: { urls: string[]; username?: string; credential?: string }[]; ttlSeconds: number }
>({ isAccountWide: true, staleIfError: false })

export const getCall = read<(input: OfCall) => CallWithChat>({ isAccountWide: true, staleIfError: false })

// The same for whoever was let in by a link. The token stands for them and for this call alone.

type ByLink = { callToken: string }
export const joinByLink = change<(input: ByLink) => OwnCallView>({ cooldownMs: 0, isDirect: true })
export const leaveByLink = change<(input: ByLink) => object>({ cooldownMs: 0, isDirect: true })
export const sayByLink = change<(input: ByLink & { text: string }) => RecordOf<'CallMessage'>>({
  cooldownMs: 0,
  isDirect: true,
})
export const getCallByLink = read<(input: ByLink) => CallWithChat>({ isDirect: true })
export const getIceServersByLink = read<(input: ByLink) => AnswerOf<typeof getIceServers>>({ isDirect: true })
