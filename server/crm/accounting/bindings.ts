/*
 * Ties an account in an outside accounting system to one customer, and retires or restores that
 * tie. Each change comes in two steps: a review returns a hash of what the person was shown, and
 * the change recomputes that hash and refuses as stale if it differs. Both steps run the same
 * opening function, so they check and hash the same things. The changes first take the workspace's
 * accounting turn, since the check for another owner must still hold when the binding is written.
 */
import type { RecordOf } from '#common/core/records.ts'
import type { AssociationReview, BindingLifecycle, BoundAccount } from '#common/crm/accounting/functions.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { accountBound, connectionClosed, noCustomerAccount } from '#server/crm/accounting/errors.ts'
import { readBooks } from '#server/crm/accounting/odoo/readBooks.ts'
import { grantsOf } from '#server/crm/accounting/shared/financialAccess.ts'

/** What somebody looks at before they confirm an association, as far as that may not change until then. */
export async function openForReview(resource_id: string, c: Reading | Changing) {
  const resource = await c.get('CrmAccountingResource', resource_id)
  const connection = await c.get('CrmAccountingConnection', resource.connection_id)
  // Seeing the account is not enough: the caller also needs the ASSOCIATE grant on its connection.
  if (!grantsOf(connection, c.caller).includes('ASSOCIATE')) throw forbidden()
  const { sourceIdentityRevision, externalId, label } = resource
  const reviewed = { sourceGeneration: connection.sourceGeneration, sourceIdentityRevision }
  // Whatever a caller passes as `beside` goes into the hash as well, so a change in it makes an
  // earlier review stale.
  const answer = (...beside: unknown[]): AssociationReview => ({
    reviewHash: hashOfReview([resource_id, reviewed, externalId, label, ...beside]),
    resource,
  })
  return { resource, connection, reviewed, answer }
}

/** An account is one customer's: else what stands in it would count for two. */
async function checkAccount(
  { customer_id, resource_id }: Pick<BoundAccount, 'customer_id' | 'resource_id'>,
  c: Reading | Changing,
) {
  const all = await c.asSystem.list('CrmAccountingBinding', { query: { resource_id } })
  // A retired binding does not block others. If A's is retired and B's is not, A is refused and B
  // gets their own binding back.
  const other = all.find(binding => !binding.retired && binding.customer_id !== customer_id)
  // This may be a retired binding of the same customer, which `saveBinding` then revives instead
  // of creating a second one.
  if (!other) return all.find(binding => binding.customer_id === customer_id)
  const [owner] = await c.asSystem.list('CrmCustomer', { query: { id: other.customer_id } })
  throw accountBound(owner?.name ?? '')
}

async function openBinding(input: BoundAccount, c: Reading | Changing) {
  const { name } = await c.get('CrmCustomer', input.customer_id)
  const opened = await openForReview(input.resource_id, c)
  if (opened.resource.resourceType !== 'CUSTOMER_ACCOUNT') throw noCustomerAccount()
  if (opened.connection.disconnected) throw connectionClosed()
  const known = await checkAccount(input, c)
  // Without a binding the revision is undefined, so one that is created between review and save
  // changes the hash.
  return { ...opened, known, review: opened.answer(name, known?.record_revision) }
}

export const reviewBinding = async (input: BoundAccount, c: Reading) => (await openBinding(input, c)).review

const inTurn = (c: Changing) => waitForTurn(c.queries, `accounting of ${c.caller.workspace}`)

export async function saveBinding({ reviewHash, ...input }: BoundAccount & { reviewHash: string }, c: Changing) {
  await inTurn(c)
  const { known, connection, reviewed, review } = await openBinding(input, c)
  if (review.reviewHash !== reviewHash) throw stale()
  const { customer_id, resource_id } = input
  if (connection.mode === 'ODOO18')
    await c.start(readBooks, { workspace: c.caller.workspace, connection_id: connection.id })
  if (known) return c.asSystem.update('CrmAccountingBinding', known.id, { retired: false, reviewed })
  return c.asSystem.create('CrmAccountingBinding', {
    customer_id,
    resource_id,
    connection_id: connection.id,
    retired: false,
    reviewed,
  })
}

async function openLifecycle({ binding_id, retired }: BindingLifecycle, c: Reading | Changing) {
  const binding = await c.get('CrmAccountingBinding', binding_id)
  const opened = await openForReview(binding.resource_id, c)
  // Retiring can't clash with anyone, but by the time of a restore another customer may hold the
  // account.
  if (!retired) await checkAccount(binding, c)
  // `retired` is part of the hash, so a review of retiring can't confirm a restore.
  return { ...opened, review: opened.answer(binding.record_revision, retired) }
}

export const reviewBindingLifecycle = async (input: BindingLifecycle, c: Reading) =>
  (await openLifecycle(input, c)).review

export async function bindingLifecycle(
  { reviewHash, ...input }: BindingLifecycle & { reviewHash: string },
  c: Changing,
): Promise<RecordOf<'CrmAccountingBinding'>> {
  await inTurn(c)
  const { reviewed, review } = await openLifecycle(input, c)
  if (review.reviewHash !== reviewHash) throw stale()
  const { binding_id, retired } = input
  // Spreading false adds nothing: retiring leaves `reviewed` as it was last confirmed, and
  // restoring renews it.
  return c.asSystem.update('CrmAccountingBinding', binding_id, { retired, ...(!retired && { reviewed }) })
}
