import type { Reading } from '#server/core/feature.ts'

/**
 * Where the requests of a customer go, and those of whom they tell us, by the ids of all their profiles. If several of these had a rule
 * when they were combined, the last one holds.
 */
export async function findIntake(customer_id: string[], inside: Pick<Reading, 'list'>) {
  const [intake] = await inside.list('PortalIntakePolicy', { query: { customer_id }, sort: '-updated_date', limit: 1 })
  return intake
}
