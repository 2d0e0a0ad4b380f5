import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ParticipantRole } from '#common/crm/messaging/mail/records.ts'

/** Lets another customer take part in a record, or changes their role. Whoever is retired takes part again. */
export const saveParticipant = change<
  (input: {
    record_id: string
    customer_id: string
    role: ParticipantRole
    /** The mail of somebody whom nobody knew yet. */
    source_id?: string
    /** Of the participant, if they are there already. */
    revision?: string
  }) => RecordOf<'CrmParticipant'>
>()

/** They get no new mail from here. What was written stays. */
export const retireParticipant =
  change<(input: { participant_id: string; revision?: string }) => RecordOf<'CrmParticipant'>>()

/** The id of the customer who has written a mail, if there is just one with that address. */
export const findSender = read<(input: { source_id: string }) => string | null>()

/** By their addresses, who can read all mail about a record. Nothing if there is none. */
export const listMailReaders = read<(input: { record_id: string }) => string[] | null>()

/**
 * The conversation of this mail belongs to the record from now on, or does not any more. `is_new`: the record was made of it, so that what was
 * answered there is answered here too.
 */
export const connectEmail = change<
  (input: { record_id: string; source_id: string; linked: boolean; is_new?: boolean }) => {
    linked: boolean
  }
>({ cooldownMs: 0 })
