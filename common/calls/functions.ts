import type { CallScope } from '#common/calls/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface CallView {
  call: RecordOf<'CallSession'>
  participants: RecordOf<'CallParticipant'>[]
}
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
    }) => CallView & { reused: boolean }
  >()

/** Answers, or joins a call that runs. Whoever has lost their connection comes back in the same way. */
export const callAccept = change<(input: OfCall) => CallView>({ cooldownMs: 0 })
export const callDecline = change<(input: OfCall) => object>({ cooldownMs: 0 })

/** The caller leaves. Between two people that is the end for both; elsewhere the last one out ends the call. */
export const callEnd = change<(input: OfCall) => object>({ cooldownMs: 0 })

/** Rings at somebody else, or once more at somebody who has not answered. */
export const callInvite = change<(input: OfCall<{ email: string }>) => CallView>({ cooldownMs: 0 })

export const getCall = read<(input: OfCall) => CallView>({ isAccountWide: true, staleIfError: false })
