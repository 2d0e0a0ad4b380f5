import type { InputOf } from '#common/core/functions.ts'
import type * as functions from '#common/crm/messaging/campaigns/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { noteAgreements } from '#server/crm/consent/shared/noteAgreements.ts'
import { findContacts } from '#server/crm/messaging/campaigns/findContacts.ts'
import { findRecipients } from '#server/crm/messaging/campaigns/queries.ts'
import { checkReview } from '#server/crm/messaging/campaigns/reviewAudience.ts'
import { campaignChannel } from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'

const AT_ONCE = 500

/** Notes of all who are left out of a review for lack of consent that they have agreed: whoever has moved here has said so elsewhere. */
export async function noteAudienceConsent(
  { run_id, evidence }: InputOf<typeof functions.noteAudienceConsent>,
  c: Reading,
) {
  const run = await c.get('CrmCampaignRun', run_id)
  checkReview(run)
  const { purpose } = run
  const { channel: sort } = await c.get('CrmCampaign', run.campaign_id)
  const channel = campaignChannel(sort).consent
  let noted = 0
  for (let after: number | undefined, isLast = false; !isLast;) {
    const asked = { state: 'CONSENT_REQUIRED', after, limit: AT_ONCE }
    const rows = await findRecipients(c.queries, run_id, asked)
    const reached = await findContacts(
      rows.map(({ customer }) => customer),
      { channel, purpose },
      c,
    )
    // Of people who answer for a company, their own pages say it.
    const contacts = reached.flatMap(each => each.contacts.filter(({ relationship }) => !relationship))
    const cases = contacts.map(({ customer_id, contact_key }) => ({ customer_id, contact_key, channel, purpose }))
    noted += await c.change(inner => noteAgreements(cases, evidence, inner))
    after = rows.at(-1)?.nr
    isLast = rows.length < AT_ONCE
  }
  return { noted }
}
