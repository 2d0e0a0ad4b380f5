import type { Reading } from '#server/core/feature.ts'

/** More than anybody refers. */
const MOST_REFERRALS = 10_000

export const readPolicy = async (c: Reading) => (await c.asSystem.list('CrmLoyaltyPolicy', { limit: 1 }))[0]

/**
 * The points of a customer, by the ids of all their profiles. They follow from how all deals are now, whoever asks and whatever was
 * archived: a sale that is taken back takes its points along.
 */
export async function countPoints(customer_id: string[], c: Reading) {
  const { asSystem } = c
  const won = { kind: 'DEAL', status: 'WON' } as const
  const [policy, deals, rewards, noted, proposed] = await Promise.all([
    readPolicy(c),
    asSystem.group('CrmRecord', { query: { ...won, customer_id } }),
    asSystem.group('CrmReward', { query: { customer_id, state: ['RESERVED', 'FULFILLED'] }, sum: ['points'] }),
    asSystem.list('CrmReferral', { query: { customer_id }, limit: MOST_REFERRALS }),
    asSystem.list('PortalReferral', { query: { customer_id }, limit: MOST_REFERRALS }),
  ])
  const lead_id = [...new Set([...noted.map(each => each.lead_id), ...proposed.map(each => each.record_id)])]
  // One lead can have become several deals.
  const referred = lead_id.length
    ? await asSystem.group('CrmRecord', { query: { ...won, lead_id }, by: ['lead_id', 'customer_id'] })
    : []
  const others = referred.filter(({ by: [, buyer] }) => !customer_id.includes(buyer))
  const wonDeals = deals[0]?.count ?? 0
  const wonReferrals = new Set(others.map(({ by: [lead] }) => lead)).size
  const { pointsPerWonDeal = 0, referralPoints = 0, cap = 0 } = policy ?? {}
  const points = Math.min(cap, wonDeals * pointsPerWonDeal + wonReferrals * referralPoints)
  const redeemedPoints = Number(rewards[0]?.sum.points ?? 0)
  return {
    policy,
    wonDeals,
    wonReferrals,
    points,
    redeemedPoints,
    availablePoints: Math.max(points - redeemedPoints, 0),
    overdrawnPoints: Math.max(redeemedPoints - points, 0),
  }
}
