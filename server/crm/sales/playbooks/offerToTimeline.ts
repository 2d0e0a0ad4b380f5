import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'STAGE_EXCEPTION'>({
  async read({ records, newest }, c) {
    const exceptions = await c.list('CrmStageException', {
      query: { record_id: records.map(({ id }) => id) },
      ...newest,
    })
    return exceptions.map(({ id, created_date, created_by, record_id: about, stage_id, reason }) => ({
      id,
      created_date,
      created_by,
      about,
      kind: 'STAGE_EXCEPTION',
      stage_id,
      reason,
    }))
  },
})
