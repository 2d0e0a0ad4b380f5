import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { countRecipients, emptyRecipients, findRunsWith } from '#server/crm/messaging/campaigns/queries.ts'

offerErasure({
  kind: 'CrmCampaignRun',
  find: async ({ ids }, c) => ({
    id: (await findRunsWith(c.queries, c.caller.workspace, ids)).map(({ run }) => run),
  }),
  async empty({ id, launched_at }, { ids }, c) {
    await emptyRecipients(c.queries, id, ids, ERASED_NAME)
    // How many there were in a run stays. Whoever is about to launch one reads who is left.
    return launched_at ? {} : countRecipients(c.queries, id)
  },
})
