import type { InputOf } from '#common/core/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import type * as functions from '#common/crm/customers/functions.ts'
import type { DuplicateCandidate, TypedContact } from '#common/crm/customers/functions.ts'
import {
  canonicalIdOf,
  type CustomerContactPoint,
  isSameContact,
  MOST_PROFILES,
  MOST_RETIRED,
} from '#common/crm/customers/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Order } from '#server/core/records/told.ts'
import {
  customerErased,
  duplicateFound,
  noEmailAddress,
  noExtension,
  noNumberThere,
  noPhoneNumber,
  retirementUnexplained,
} from '#server/crm/customers/errors.ts'
import { changeCustomer } from '#server/crm/customers/shared/changeCustomer.ts'
import { countriesOf, normalizeContact, splitExtension } from '#server/crm/customers/shared/normalizeContact.ts'
import { checkFields, checkSeen } from '#server/crm/records/shared/checkFields.ts'

/** So many are named. A number that more customers share tells nobody apart. */
const MOST_CANDIDATES = 20

export function readContact(
  { kind, value: typed, label, extension, country }: TypedContact,
  known: readonly CustomerContactPoint[] = [],
): CustomerContactPoint {
  const { value, ...read } =
    kind === 'PHONE' && !extension?.trim() ? splitExtension(typed) : { value: typed.trim(), extension }
  // What was taken over from elsewhere stays until somebody changes it, and so does the country of a number that comes back without one.
  const before = known.find(each => each.kind === kind && each.value === value)
  const kept = country ? undefined : before?.normalized_value
  const normalized_value = kept || normalizeContact({ kind, value, country }) || before?.normalized_value
  if (!normalized_value) throw (kind === 'EMAIL' ? noEmailAddress : country ? noNumberThere : noPhoneNumber)(value)
  const inside = read.extension && toLatinDigits(read.extension.trim())
  if (inside && inside !== before?.extension && !/^[\d*#,; -]+$/.test(inside)) throw noExtension(inside)
  return { kind, value, normalized_value, label: label?.trim(), extension: inside }
}

const isMissingIn = (others: readonly CustomerContactPoint[]) => (contact: CustomerContactPoint) =>
  !others.some(each => isSameContact(each, contact))

/** Those that are no more. Written in another way, or as one of another country, a number is still there. */
const findTaken = (before: readonly CustomerContactPoint[], now: readonly CustomerContactPoint[]) =>
  before
    .filter(isMissingIn(now))
    .filter(({ kind, value }) => !now.some(each => each.kind === kind && each.value === value))

/** Who else has one of these numbers or addresses. */
export async function findDuplicates(
  c: Pick<Reading, 'list'>,
  keys: string[],
  own?: RecordOf<'CrmCustomer'>,
): Promise<DuplicateCandidate[]> {
  if (!keys.length) return []
  const limit = MOST_CANDIDATES + MOST_PROFILES
  const found = await c.list('CrmCustomer', { query: { contact_keys: keys }, sort: 'created_date', limit })
  return found
    .filter(each => !own || canonicalIdOf(each) !== canonicalIdOf(own))
    .slice(0, MOST_CANDIDATES)
    .map(each => ({
      id: each.id,
      name: each.name,
      shared: (each.contact_keys ?? []).filter(key => keys.includes(key)),
      ...(each.archived_at && { archived: canonicalIdOf(each) }),
    }))
}

/** Two who add the same customer at once would not see each other. */
export const waitToAdd = ({ queries, caller }: Changing) => waitForTurn(queries, `customers of ${caller.workspace}`)

type Typed = Omit<InputOf<typeof functions.saveCustomer>, 'customer_id' | 'revision'>

/** What is stored of a customer as somebody has typed it, if nothing speaks against that. `taken`: what they are not reached by any more. */
async function toStored(
  { contact_points: typed, duplicate_review: review, retirement_reason, ...others }: Typed,
  c: Changing,
  before?: RecordOf<'CrmCustomer'>,
) {
  const contact_points = typed?.map(each => readContact(each, before?.contact_points))
  if (before) checkSeen(c, 'CUSTOMER', { contact_points, duplicate_review: review })
  checkFields(c, 'CUSTOMER', { ...others, contact_points }, before)
  const contact_keys = contact_points && [...new Set(contact_points.map(({ normalized_value }) => normalized_value))]

  const taken = contact_points ? findTaken(before?.contact_points ?? [], contact_points) : []
  if (taken.length && !retirement_reason) throw retirementUnexplained().with({ taken: taken.map(({ value }) => value) })

  const added = contact_keys?.filter(key => !before?.contact_keys?.includes(key)) ?? []
  const candidates = await findDuplicates(c, added, before)
  const isReviewed = !!review?.reason && candidates.every(({ id }) => review.customer_ids.includes(id))
  if (candidates.length && !isReviewed) throw duplicateFound().with({ candidates })

  const fields = {
    ...others,
    ...(contact_keys && {
      contact_points,
      contact_keys,
      phone_countries: countriesOf([...contact_keys, ...(before?.other_keys ?? [])]),
    }),
    ...((taken.length || before?.retired_contacts) &&
      contact_points && {
        retired_contacts: [
          ...taken.map(each => ({ ...each, retired_at: new Date().toISOString(), reason: retirement_reason! })),
          ...(before?.retired_contacts ?? []).filter(isMissingIn([...contact_points, ...taken])),
        ].slice(0, MOST_RETIRED),
      }),
    ...(candidates.length && { duplicate_review: review }),
  }
  return { fields, taken }
}

export async function saveCustomer(
  { customer_id, revision, ...typed }: InputOf<typeof functions.saveCustomer>,
  c: Changing,
) {
  if (customer_id) await c.check('CrmCustomer', customer_id, 'EDIT')
  const before = customer_id ? await c.get('CrmCustomer', customer_id) : undefined
  if (typed.contact_points?.length) await waitToAdd(c)
  const { fields, taken } = await toStored(typed, c, before)
  if (customer_id) {
    const saved = await changeCustomer(customer_id, () => fields, c, revision)
    const event = 'CONTACT_RETIRE'
    if (taken.length)
      await c.asSystem.create('CrmIdentityEvent', { customer_id, event, evidence: typed.retirement_reason! })
    return saved
  }
  return createCustomer(fields, c)
}

function createCustomer(fields: Patch<'CrmCustomer'>, c: Changing, order?: Order) {
  const { kind, name } = fields
  if (!kind || !name) throw wrongInput('A customer needs a name.')
  const owner_email = c.caller.email
  const created = { contact_points: [], contact_keys: [], ...fields, kind, name, owner_email }
  return c.asSystem.create('CrmCustomer', created, { order })
}

/** Adds several customers at once, who share no number or address, after `waitToAdd`. Lists by "newest" show them in this order. */
export async function addCustomers(typed: readonly Typed[], c: Changing) {
  const checked = await Promise.all(typed.map(each => toStored(each, c)))
  const order = { last: 0 }
  return Promise.all(checked.map(({ fields }) => createCustomer(fields, c, order)))
}

/** Puts a profile aside, or takes it back. */
export const archiving =
  (archived: boolean) =>
  ({ erased_at }: Pick<RecordOf<'CrmCustomer'>, 'erased_at'>) => {
    if (erased_at) throw customerErased()
    return { archived_at: archived ? new Date().toISOString() : null }
  }

export async function archiveCustomer(
  { customer_id, revision, archived }: InputOf<typeof functions.archiveCustomer>,
  c: Changing,
) {
  const customer = await c.get('CrmCustomer', customer_id)
  if (!!customer.archived_at === archived) return customer
  return c.asSystem.update('CrmCustomer', customer_id, archiving(archived), revision)
}
