import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'REWARD'>({
  async read({ customers, newest, until, limit }, c) {
    if (!customers.length) return []
    const query = { customer_id: customers.map(({ id }) => id) }
    const wasSettled = { field: 'settled_at' as const, texts: ['', until ?? ''], isRange: true as const }
    const [reserved, settled] = await Promise.all([
      c.list('CrmReward', { query, ...newest }),
      c.list('CrmReward', { query, where: [wasSettled], sort: '-settled_at', limit }),
    ])
    const tell = ({ customer_id: about, reward, points }: (typeof reserved)[number]) => ({
      kind: 'REWARD' as const,
      about,
      reward,
      points,
    })
    return [
      ...reserved.map(each => ({
        ...tell(each),
        id: each.id,
        created_date: each.created_date,
        created_by: each.created_by,
        state: 'RESERVED' as const,
      })),
      ...settled.map(each => ({
        ...tell(each),
        id: `${each.id} settled`,
        created_date: each.settled_at!,
        created_by: each.settled_by!,
        state: each.state,
        evidence: each.evidence,
      })),
    ]
  },
})
