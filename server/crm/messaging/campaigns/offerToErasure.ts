import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { emptyRecipients, findRunsWith } from '#server/crm/messaging/campaigns/queries.ts'

// How many there were in a run stays.
offerErasure({
  kind: 'CrmCampaignRun',
  find: async ({ ids }, c) => ({
    id: (await findRunsWith(c.queries, c.caller.workspace, ids)).map(({ run }) => run),
  }),
  async empty({ id }, { ids }, c) {
    await emptyRecipients(c.queries, id, ids, ERASED_NAME)
    return {}
  },
})
