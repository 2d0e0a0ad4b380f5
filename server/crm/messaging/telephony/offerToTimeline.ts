import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'CUSTOMER_CALLED' | 'CUSTOMER_WAS_CALLED'>({
  async read({ records, newest }, c) {
    const query = { record_id: records.map(({ id }) => id) }
    const [calls, runs] = await Promise.all([
      c.list('PbxCall', { query, ...newest }),
      c.list('OutboundCallRun', {
        ...newest,
        query: { ...query, phase: ['COMPLETED', 'FAILED'] },
        where: [...newest.where, { field: 'taken_at', texts: [''], isNot: true }],
      }),
    ])
    return [
      ...calls.map(({ id, created_date, answered_by, record_id, answered_at, ended_at }) => ({
        kind: 'CUSTOMER_CALLED' as const,
        id,
        created_date,
        created_by: answered_by ?? '',
        about: record_id!,
        answered_at,
        ended_at,
      })),
      ...runs.map(({ id, created_date, caller_email, record_id, connected_at, ended_at, wrapup }) => ({
        kind: 'CUSTOMER_WAS_CALLED' as const,
        id,
        created_date,
        created_by: caller_email,
        about: record_id,
        answered_at: connected_at,
        ended_at,
        wrapup,
      })),
    ]
  },
})
