import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

// Answers that were given elsewhere, such as by telephone. All others stand there as messages.
offerActivity<'RESPONSE_RECORDED'>({
  async read({ records, newest }, c) {
    const record_id = records.flatMap(({ id, kind }) => (kind === 'TICKET' ? id : []))
    if (!record_id.length) return []
    const query = { record_id, kind: 'RESPONSE_RECORDED', message_id: null } as const
    const events = await c.list('CrmServiceEvent', { ...newest, query })
    return events.map(({ id, created_date, created_by, record_id: about, evidence = '' }) => ({
      id,
      created_date,
      created_by,
      kind: 'RESPONSE_RECORDED' as const,
      about,
      evidence,
    }))
  },
})
