import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/customers/functions.ts'
import { sectionOfCustomer } from '#common/crm/customers/records.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/crm/customers/copy.ts'
import { reviewChanged } from '#server/crm/customers/errors.ts'
import { changeCustomer } from '#server/crm/customers/shared/changeCustomer.ts'
import { findProfiles } from '#server/crm/customers/shared/findProfiles.ts'
import { archiving } from '#server/crm/customers/shared/saveCustomer.ts'
import { checkCrmPeople, listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

/** Hands a profile to a colleague, who hears of it. Deals and tickets keep their own people. */
export async function transferCustomer(
  { customer_id, revision, owner_email, evidence }: InputOf<typeof functions.transferCustomer>,
  c: Changing,
) {
  await checkCrmPeople(c, [owner_email])
  const { owner_email: before } = await c.get('CrmCustomer', customer_id)
  if (before === owner_email) return { customer_id }
  const { kind } = await changeCustomer(customer_id, () => ({ owner_email }), c, revision)
  await c.asSystem.create('CrmIdentityEvent', {
    customer_id,
    event: 'OWNERSHIP_CHANGED',
    evidence,
    owners: [before, owner_email],
  })
  if (owner_email === c.caller.email) return { customer_id }
  const people = await listCrmPeople(c, [owner_email, c.caller.email])
  const actor = people.find(({ email }) => email === c.caller.email)?.full_name || c.caller.email
  await c.start(notify, {
    to: people.flatMap(({ id, email }) => (email === owner_email ? id : [])),
    event: 'assignments',
    type: 'CRM_CUSTOMER_ASSIGNED',
    title: inEachLanguage(language => textIn(language)('Customer')),
    message: inEachLanguage(language => textIn(language)('{0} handed this to you: {1}', actor, QUOTE)),
    quoted: { entity: 'CrmCustomer', id: customer_id },
    url: `/CRM?section=${sectionOfCustomer(kind)}&customer=${customer_id}`,
    workspace: c.caller.workspace,
    actor: c.caller.email,
    group: `CrmCustomer ${customer_id}`,
  })
  return { customer_id }
}

/** Puts all profiles of a customer aside, or takes them back: exactly those that somebody has looked at. */
export async function archiveGroup(
  { customer_id, profile_ids, archived, evidence }: InputOf<typeof functions.archiveGroup>,
  c: Changing,
) {
  await waitForTurn(c.queries, `identities of ${c.caller.workspace}`)
  const profiles = await findProfiles(customer_id, c)
  await Promise.all(profiles.map(({ id }) => c.check('CrmCustomer', id, 'EDIT')))
  if (profiles.length !== profile_ids.length || !profiles.every(({ id }) => profile_ids.includes(id)))
    throw reviewChanged()
  for (const profile of profiles)
    if (!!profile.archived_at !== archived) await c.asSystem.update('CrmCustomer', profile.id, archiving(archived))
  const event = archived ? 'ARCHIVE' : 'RESTORE'
  await c.asSystem.create('CrmIdentityEvent', { customer_id: profiles[0].id, event, evidence })
  return { customer_id }
}
