import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ConsentCase, ConsentStatus } from '#common/crm/consent/consentStatus.ts'

/**
 * Notes what a customer has said of messages to a number or an address of theirs. `revision` is that of what was noted before. Whoever has
 * opted out comes back by `approveResubscription` alone.
 */
export const saveConsent =
  change<
    (input: ConsentCase & { status: ConsentStatus; evidence: string; revision?: string }) => RecordOf<'CrmConsent'>
  >()

/** What customers have said at these numbers and addresses who were erased since. It still holds there, whoever is reached. */
export const listErasedConsents = read<(input: { contact_keys: string[] }) => RecordOf<'CrmConsent'>[]>({
  staleIfError: false,
})

/** What somebody looks at before they let messages go again to a customer who had opted out. */
export interface ResubscriptionCase {
  contact: { id: string; name: string; value: string }
  /** Stands for all of this: it is another one once something has changed. */
  reviewHash: string
  alreadyApproved: boolean
  /** When the last opt-out was noted. */
  lastStopAt: string | null
}

export const readResubscription = read<(input: ConsentCase) => ResubscriptionCase>()

/** The customer has said anew, after their last opt-out, that they want such messages. */
export const approveResubscription = change<
  (
    input: ConsentCase & {
      reviewHash: string
      instructionEvidence: string
      controlEvidence: string
      /** When they have said so. */
      instructedAt: string
    },
  ) => RecordOf<'CrmConsent'>
>()
