import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ImportCandidate } from '#common/crm/imports/functions.ts'
import { type ImportedCustomer, nameKey } from '#common/crm/imports/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findCustomersOf } from '#server/crm/customers/shared/findCustomersOf.ts'
import { normalizeContact } from '#server/crm/customers/shared/normalizeContact.ts'
import { saveCustomer } from '#server/crm/customers/shared/saveCustomer.ts'
import { customerOfColleague } from '#server/crm/imports/errors.ts'
import { readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { saveOwnValue } from '#server/crm/properties/shared/saveOwnValue.ts'

/**
 * Holds what a list says against these customers whom we know. Where nothing stands yet, it is added: their properties, and numbers or
 * addresses that nobody else has. All that is there stays.
 */
export async function openComparison(ids: readonly string[], said: ImportedCustomer, c: Reading) {
  const customers = await findCustomersOf(
    ids.map(customer_id => ({ customer_id })),
    c,
  )
  const known = await readOwnValues('CrmCustomer', [...new Set(customers.values())], c)
  const contacts = said.contact_points.flatMap(contact => {
    const key = normalizeContact(contact)
    return key ? { contact, key } : []
  })
  const isFree = async (key: string) =>
    !(await c.asSystem.list('CrmCustomer', { query: { contact_keys: key }, limit: 1 })).length

  return async (id: string) => {
    const customer = customers.get(id)
    if (!customer) return
    const { fields, values } = known.get(customer.id)!
    const own = fields.flatMap(({ name }) => (said.own?.[name] === undefined ? [] : [[name, said.own[name]] as const]))
    // Hidden from whoever may not see how customers are reached.
    const { contact_points, other_keys = [], retired_contacts = [] } = customer
    /** Somebody has noted that nobody reaches them there any more. */
    const isRetired = (key: string) => retired_contacts.some(({ normalized_value }) => normalized_value === key)
    const added = []
    for (const { contact, key } of contact_points ? contacts : [])
      if (!contact_points!.some(({ kind }) => kind === contact.kind) && !isRetired(key) && (await isFree(key)))
        added.push(contact)
    const theirs = new Set([...(contact_points ?? []).map(each => each.normalized_value), ...other_keys])
    const reached = (contact_points ?? []).filter(({ kind }) =>
      contacts.some(({ contact, key }) => contact.kind === kind && !theirs.has(key)),
    )
    const kept = own.filter(([name, value]) => name in values && !isSame(values[name], value))
    const here: ImportCandidate['here'] = {
      ...(said.name && nameKey(said.name) !== nameKey(customer.name) && { name: customer.name }),
      ...(reached.length && { contact_points: reached.map(({ kind, value }) => ({ kind, value })) }),
      ...(kept.length && { own: Object.fromEntries(kept.map(([name]) => [name, values[name]])) }),
    }
    return { customer, own: own.filter(([name]) => !(name in values)), contacts: added, here }
  }
}

/** Refuses whoever may not add to a customer, and says why. */
export async function checkKeeper({ id, name, owner_email }: RecordOf<'CrmCustomer'>, c: Reading) {
  if (await c.holds('CrmCustomer', id, 'EDIT')) return
  const [owner] = await findPeople(c.queries, [owner_email])
  throw customerOfColleague(name, owner?.full_name || owner_email)
}

/** Adds what a list says of a customer whom we know. Whoever may not add it, as to a customer in the archive, hears so. */
export async function fillBlanks(customer_id: string, said: ImportedCustomer, c: Changing) {
  const compared = await (await openComparison([customer_id], said, c))(customer_id)
  if (!compared) return
  const { customer, own, contacts } = compared
  if (own.length || contacts.length) await checkKeeper(customer, c)
  const holder = { target_kind: 'CrmCustomer', target_id: customer.id } as const
  for (const [name, value] of own) await saveOwnValue({ ...holder, name, value, revision: 'any' }, c)
  if (!contacts.length) return
  await saveCustomer({ customer_id: customer.id, contact_points: [...customer.contact_points!, ...contacts] }, c)
}
