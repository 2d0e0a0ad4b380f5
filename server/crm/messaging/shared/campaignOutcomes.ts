import type { CampaignOutcome } from '#common/crm/messaging/campaigns/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { countOutcomes, findByOutcome } from '#server/crm/messaging/campaigns/queries.ts'

type Runs = readonly { id: string }[]
const idsOf = (runs: Runs) => runs.map(({ id }) => id)

/** What has become of the messages of these runs, for each run. */
export const countCampaignOutcomes = (runs: Runs, c: Pick<Reading, 'queries'>) => countOutcomes(c.queries, idsOf(runs))

/** The ids of the customers whom one of these numbers counts. */
export async function findCampaignCustomers(runs: Runs, outcome: CampaignOutcome, c: Pick<Reading, 'queries'>) {
  const rows = await findByOutcome(c.queries, idsOf(runs), outcome)
  return rows.map(({ customer }) => customer)
}
