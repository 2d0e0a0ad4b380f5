import { addDays } from '#common/core/days.ts'
import type { InputOf } from '#common/core/functions.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type * as functions from '#common/crm/forecasts/functions.ts'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import {
  adjustedMeanwhile,
  notClassified,
  notYetObserved,
  otherSnapshot,
  targetChanged,
  territoryGone,
} from '#server/crm/forecasts/errors.ts'
import { scopeOfTarget } from '#server/crm/forecasts/readPlan.ts'
import { daysReversed } from '#server/crm/forecasts/shared/daysIn.ts'
import { checkCrmPeople } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'

/** Of today, deals are observed as they stand now, and of an earlier day as they stood at its end. */
export function saveForecast(
  { asOfDate, closesFrom, closesTo, owner_email, ...forecast }: InputOf<typeof functions.saveForecast>,
  c: Changing,
) {
  const now = new Date()
  const { day: today } = clockIn(forecast.timezone, now)
  if (asOfDate > today) throw notYetObserved()
  if (closesFrom && closesTo && closesTo < closesFrom) throw daysReversed()
  const end = new Date(instantIn(forecast.timezone, addDays(asOfDate, 1), '00:00').getTime() - 1)
  return c.asSystem.create('CrmForecast', {
    ...forecast,
    asOf: (asOfDate === today ? now : end).toISOString(),
    closesFrom: closesFrom || null,
    closesTo: closesTo || null,
    owner_email: owner_email || null,
  })
}

export async function saveSalesTarget(
  { target_id, revision, ...target }: InputOf<typeof functions.saveSalesTarget>,
  c: Changing,
) {
  if (target.endsOn < target.startsOn) throw daysReversed()
  const before = target_id ? await c.get('CrmSalesTarget', target_id) : undefined
  if (before?.scope !== target.scope || before.scopeId !== target.scopeId) await checkScope(target, c)
  return target_id
    ? c.asSystem.update('CrmSalesTarget', target_id, target, revision)
    : c.asSystem.create('CrmSalesTarget', target)
}

async function checkScope({ scope, scopeId }: SalesTarget, c: Changing) {
  if (scope === 'REP') return checkCrmPeople(c, [scopeId])
  if (scope === 'TEAM') return c.asSystem.get('Team', scopeId)
  const [territory] = await c.asSystem.list('CrmTerritory', { query: { id: scopeId } })
  if (!territory || territory.archived) throw territoryGone()
}

export const classifyDeal = ({ record_id, revision, category }: InputOf<typeof functions.classifyDeal>, c: Changing) =>
  changeRecord(
    record_id,
    ({ kind, status }) => {
      if (kind !== 'DEAL' || status !== 'OPEN') throw notClassified()
      return { forecast_category: category }
    },
    c,
    revision,
  )

/** What was captured for the target becomes what somebody answers for. */
export async function submitForecast(
  { target_id, targetVersion, snapshotId, label, commentary }: InputOf<typeof functions.submitForecast>,
  c: Changing,
) {
  const { record_revision, ...target } = await c.get('CrmSalesTarget', target_id)
  if (record_revision !== targetVersion) throw targetChanged()
  const snapshot = await c.get('CrmForecast', snapshotId)
  const wanted = Object.entries(scopeOfTarget(target))
  if (wanted.some(([name, value]) => snapshot[name as keyof typeof snapshot] !== value)) throw otherSnapshot()
  return c.asSystem.create('CrmForecastSubmission', {
    label,
    commentary,
    target_id,
    targetVersion,
    asOf: snapshot.asOf,
    target,
  })
}

export async function adjustForecast(
  { submission_id, version, estimate, reason }: InputOf<typeof functions.adjustForecast>,
  c: Changing,
) {
  // Two could follow the same one.
  await waitForTurn(c.queries, `adjustments of ${submission_id}`)
  const [last] = await c.list('CrmForecastAdjustment', { query: { submission_id }, sort: '-version', limit: 1 })
  if ((last?.version ?? 0) !== version) throw adjustedMeanwhile()
  return c.asSystem.create('CrmForecastAdjustment', { submission_id, version: version + 1, estimate, reason })
}
