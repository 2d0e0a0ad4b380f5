import { change, read } from '#common/core/functions.ts'
import type { RequestedRule } from '#common/crm/automations/functions.ts'

/** The sequences in which the caller may enrol a lead: those of which they may do every step. */
export const listSequences = read<(input: { record_id: string }) => RequestedRule[]>()

/** Begins a sequence for a lead, in the name of the caller. It is refused if its steps have changed since the person has read them. */
export const enrollLead =
  change<(input: { record_id: string; sequence_id: string; revision: string }) => { record_id: string }>()
