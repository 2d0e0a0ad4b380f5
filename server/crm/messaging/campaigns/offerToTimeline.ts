import { findSent } from '#server/crm/messaging/campaigns/queries.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

const BEGINNING = 200

offerActivity<'CAMPAIGN_SENT'>({
  async read({ customers, records, until, limit }, c) {
    if (!customers.length) return []
    const [ofCustomers, about] = [customers, records].map(each => each.map(({ id }) => id)) as [string[], string[]]
    const asked = { home: c.caller.workspace, customers: ofCustomers, records: about, until, limit }
    const sent = await findSent(c.queries, asked)
    if (!sent.length) return []
    const runs = await c.asSystem.list('CrmCampaignRun', { query: { id: sent.map(({ run }) => run) }, limit })
    const query = { id: runs.map(({ campaign_id }) => campaign_id) }
    const [all, open] = await Promise.all([
      c.asSystem.list('CrmCampaign', { query, limit }),
      c.list('CrmCampaign', { query, limit }),
    ])
    return sent.flatMap(({ run, nr, customer, sent: at, launcher, body, state }) => {
      const id = runs.find(each => each.id === run)?.campaign_id
      const campaign = all.find(each => each.id === id)
      if (!campaign) return []
      return {
        id: `${run} ${nr}`,
        kind: 'CAMPAIGN_SENT' as const,
        created_date: at,
        created_by: launcher,
        about: customer,
        channel: campaign.channel,
        body: (body ?? '').slice(0, BEGINNING),
        state: state!,
        ...(open.some(each => each.id === id) && {
          campaign: { id: campaign.id, name: campaign.name, run, message: String(nr) },
        }),
      }
    })
  },
})
