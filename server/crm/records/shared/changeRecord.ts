import type { Level } from '#common/access/reach.ts'
import type { Draft, Patch, RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { findQueue } from '#server/crm/configuration/shared/workflows.ts'
import { findCustomerOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { customerArchived, customerGone, queueGone, recordArchived } from '#server/crm/records/errors.ts'
import { checkFields } from '#server/crm/records/shared/checkFields.ts'

type CrmRecord = RecordOf<'CrmRecord'>
type Fields = Patch<'CrmRecord'>

/** Whoever has to do with a record goes on with what is made of it: in place of an owner who has left the CRM, whoever makes that. */
export async function peopleOf({ owner_email, team_id, reader_emails, editor_emails }: CrmRecord, c: Changing) {
  const [owner] = await listCrmPeople(c, [owner_email])
  return { owner_email: owner?.email ?? c.caller.email, team_id, reader_emails, editor_emails }
}

/** Whoever edits a record changes it, unless it is archived. */
export async function changeRecord(
  id: string,
  change: (record: CrmRecord) => Fields | Promise<Fields>,
  c: Changing,
  revision?: string,
  level: Level = 'EDIT',
) {
  await c.check('CrmRecord', id, level)
  return c.asSystem.update(
    'CrmRecord',
    id,
    async record => {
      // Somebody may have handed it on while this waited for them.
      await c.check('CrmRecord', id, level)
      if (record.archived_at) throw recordArchived()
      const fields = await change(record)
      checkFields(c, record.kind, fields, record)
      return fields
    },
    revision,
  )
}

export const createRecord = (fields: Fields, c: Changing) =>
  c.asSystem.create('CrmRecord', fields as Draft<'CrmRecord'>)

/** The customer, for whom something new begins: not if they are gone or in the archive. */
export async function checkCustomer(id: string, c: Changing) {
  const customer = await findCustomerOf({ customer_id: id }, c)
  if (!customer) throw customerGone()
  if (customer.archived_at) throw customerArchived(customer.name)
  return customer
}

/** The queue, in which an open ticket is to stand: not if it is gone or in the archive, where nobody looks for one. */
export async function checkQueue(id: string | null | undefined, c: Changing) {
  if (!(await findQueue(c, id ?? null))) throw queueGone()
}
