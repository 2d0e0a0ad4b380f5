import { clockIn } from '#common/core/text/timeZones.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'

/** By which day quotations hold: that where the rules for them are at home, or else the workspace. */
export async function readQuoteDay(workspace: string, c: Pick<Reading, 'queries' | 'systemIn'>) {
  const [policy] = await c.systemIn(workspace).list('CrmApprovalPolicy', { limit: 1 })
  return clockIn(policy?.current?.timezone || (await readTimeZone(c.queries, workspace)), new Date()).day
}
