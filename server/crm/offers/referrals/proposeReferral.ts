import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/offers/referrals/functions.ts'
import type { OwnReferrals } from '#common/crm/offers/referrals/functions.ts'
import type { PortalPlace } from '#common/crm/portal/functions.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { createRateLimit } from '#server/core/accounts/createRateLimit.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { findOrAddPerson } from '#server/crm/customers/shared/findOrAddPerson.ts'
import { listCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { findKeeper, findKeepers } from '#server/crm/foundation/shared/access/findKeepers.ts'
import { findIntake } from '#server/crm/messaging/shared/findIntake.ts'
import { textIn } from '#server/crm/offers/referrals/copy.ts'
import { enoughReferrals, referralsClosed } from '#server/crm/offers/referrals/errors.ts'
import { openPortal } from '#server/crm/portal/shared/openPortal.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { addressOfRecord } from '#server/crm/records/shared/addressOfRecord.ts'
import { createLead } from '#server/crm/sales/shared/createLead.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

const MOST_A_DAY = 10
const DAY_MS = 24 * 3_600_000
const countProposal = createRateLimit({ most: 30 })

export async function readPortalReferrals(
  { workspace_id, principal_id }: PortalPlace,
  c: Reading,
): Promise<OwnReferrals> {
  const portal = await openPortal({ workspace_id, principal_id }, c)
  const [intake, own] = await Promise.all([
    findIntake(portal.customers, portal.inside),
    portal.inside.list('PortalReferral', { query: { principal_id }, sort: '-created_date', limit: 100 }),
  ])
  const leads = own.length
    ? await portal.inside.list('CrmRecord', { query: { id: own.map(({ record_id }) => record_id) }, limit: 100 })
    : []
  return {
    enabled: !!intake?.referrals,
    items: own.flatMap(({ id, name: label, record_id }) => {
      const lead = leads.find(each => each.id === record_id)
      return lead ? { id, label, status: lead.status } : []
    }),
  }
}

/** Makes a lead of it for whoever takes what this customer sends, or whose turn it is. */
export async function proposeReferral(
  { name, contact, workspace_id, principal_id }: InputOf<typeof functions.proposeReferral>,
  caller: Changing,
) {
  countProposal(caller.caller.account)
  const portal = await openPortal({ workspace_id, principal_id }, caller)
  const intake = await findIntake(portal.customers, portal.inside)
  if (!intake?.referrals) throw referralsClosed()
  const latest = await portal.inside.list('PortalReferral', {
    query: { principal_id },
    sort: '-created_date',
    limit: MOST_A_DAY,
  })
  if (latest.length === MOST_A_DAY && Date.parse(latest.at(-1)!.created_date) > Date.now() - DAY_MS)
    throw enoughReferrals()

  const { customer_id, label } = portal.principal
  const asSystem = caller.as(systemOf(workspace_id))
  const [person] = await listCrmPeople(asSystem, [intake.owner_email])
  const owner_email = person?.email ?? (await findKeeper(asSystem, await portal.inside.get('CrmCustomer', customer_id)))
  const c = caller.as({ ...systemOf(workspace_id), email: owner_email })
  const customer = await findOrAddPerson({ name, contact, owner_email }, c)
  const source = textIn('en')('Referred by {0}', label)
  const lead = await createLead({ title: name, status: 'NEW', customer_id: customer.id, source }, c)
  const { id } = await c.asSystem.create('PortalReferral', { record_id: lead.id, principal_id, customer_id, name })
  tellPortal(c, principal_id)
  await c.start(notify, {
    to: (await findKeepers(c, lead)).map(keeper => keeper.id),
    event: 'assignments',
    type: 'CRM_REFERRAL',
    title: inEachLanguage(language => textIn(language)('A customer knows somebody who may need you')),
    message: QUOTE,
    quoted: { entity: 'CrmRecord', id: lead.id },
    url: addressOfRecord(lead),
    workspace: workspace_id,
  })
  return { id }
}
