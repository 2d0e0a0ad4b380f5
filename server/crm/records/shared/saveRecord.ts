import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/crm/records/functions.ts'
import type { SavedRecord } from '#common/crm/records/functions.ts'
import { isTicketOver, LEAD_STATUSES, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'
import { type EditedKind, fieldsOfKind } from '#common/crm/records/records.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findStage } from '#server/crm/configuration/shared/workflows.ts'
import { copyLinks } from '#server/crm/links/shared/linkToRecord.ts'
import { leadConverted, queueGone, stageGone } from '#server/crm/records/errors.ts'
import {
  changeRecord,
  checkCustomer,
  checkQueue,
  createRecord,
  peopleOf,
} from '#server/crm/records/shared/changeRecord.ts'

type CrmRecord = RecordOf<'CrmRecord'>
type Fields = Patch<'CrmRecord'>

/** What a new record begins with. */
const defaults = {
  LEAD: { status: 'NEW' },
  DEAL: { amount: '0', currency: 'IRR' },
  TICKET: { status: 'OPEN', priority: 'NORMAL' },
} satisfies Record<EditedKind, Fields>

const statusesOf: { [Kind in EditedKind]?: readonly string[] } = { LEAD: LEAD_STATUSES, TICKET: TICKET_STATUSES }

const isEdited = (kind: string): kind is EditedKind => Object.hasOwn(fieldsOfKind, kind)

/** `origin`: from what a new one was made, if people have not just thought of it. */
export async function saveRecord(
  { record_id, revision, kind, ...typed }: SavedRecord,
  c: Changing,
  origin: Pick<Fields, 'inquiry_id'> = {},
) {
  if (record_id) return changeRecord(record_id, record => complete(record.kind, typed, c, record), c, revision)

  if (!kind || !typed.title || !typed.customer_id) throw wrongInput('A new record has a kind, a title and a customer.')
  const fields = await complete(kind, { ...defaults[kind], ...typed }, c)
  if (kind === 'DEAL' && !fields.stage_id) throw stageGone()
  if (kind === 'TICKET' && !fields.queue_id) throw queueGone()
  return createRecord({ ...fields, ...origin, kind, owner_email: c.caller.email }, c)
}

/** What people have typed for a record of this kind, with all that follows from it. */
async function complete(kind: CrmRecord['kind'], typed: Fields, c: Changing, before?: CrmRecord): Promise<Fields> {
  const known: readonly string[] = isEdited(kind) ? fieldsOfKind[kind] : []
  const fields: Fields = Object.fromEntries(
    Object.entries(typed).filter(
      ([name, value]) =>
        ['title', 'customer_id', ...known].includes(name) && value !== before?.[name as keyof CrmRecord],
    ),
  )
  if (fields.customer_id !== undefined) await checkCustomer(fields.customer_id, c)
  if (fields.status && isEdited(kind) && !statusesOf[kind]?.includes(fields.status))
    throw wrongInput(`This is no status of a ${kind.toLowerCase()}: ${fields.status}`)
  if (fields.status && before?.status === 'CONVERTED') throw leadConverted()
  // That of a closed ticket may have been archived since.
  const isReopened = isTicketOver(before?.status) && !isTicketOver(fields.status ?? before?.status)
  if (fields.queue_id !== undefined || isReopened) await checkQueue({ ...before, ...fields }.queue_id, c)
  // A merged ticket that is opened again goes on by itself.
  if (fields.status && before?.merged_into) Object.assign(fields, { merged_into: null, status_before_merge: null })
  return fields.stage_id === undefined ? fields : { ...fields, ...(await standIn(fields.stage_id, c)) }
}

/** What a deal says of itself in this stage. */
async function standIn(stage_id: string | null, c: Changing) {
  const found = await findStage(c, stage_id)
  if (!found) throw stageGone()
  return { stage_id, pipeline_id: found.pipeline.id, status: found.stage.category }
}

/** The deal keeps the people of the lead, who go on with the customer. */
export async function convertLead(
  { record_id, revision, title, ...typed }: InputOf<typeof functions.convertLead>,
  c: Changing,
) {
  let deal: CrmRecord | undefined
  await changeRecord(
    record_id,
    async lead => {
      if (lead.kind !== 'LEAD') throw wrongInput('Only a lead can become a deal.')
      if (lead.status === 'CONVERTED') throw leadConverted()
      const { customer_id, inquiry_id } = lead
      const fields = await complete('DEAL', { ...defaults.DEAL, ...typed, title: title ?? lead.title, customer_id }, c)
      deal = await createRecord({ ...fields, ...peopleOf(lead), kind: 'DEAL', lead_id: record_id, inquiry_id }, c)
      return { status: 'CONVERTED', deal_id: deal.id }
    },
    c,
    revision,
  )
  await copyLinks(record_id, deal!.id, c)
  return deal!
}
