import { evaluateConditions } from '#common/automations/model/evaluateConditions.ts'
import type { Facts } from '#common/automations/model/facts.ts'
import type {
  EngagementEvent,
  EngagementWeight,
  ScoringResult,
  ScoringRule,
} from '#common/crm/sales/scoring/records.ts'

const DAY = 24 * 60 * 60_000

/** What some events are worth by now, in points and parts of points. */
function weigh(
  { event, halfLifeDays, windowDays, maxEvents, ...weight }: EngagementWeight,
  instants: readonly string[],
  now: Date,
) {
  const ageOf = (instant: string) => Math.max(0, (now.getTime() - Date.parse(instant)) / DAY)
  const contributions = instants
    .filter(instant => ageOf(instant) <= windowDays)
    .toSorted()
    .toReversed()
    .slice(0, maxEvents)
  const points = contributions.reduce((sum, instant) => sum + weight.points * 0.5 ** (ageOf(instant) / halfLifeDays), 0)
  return { event, halfLifeDays, contributions, points }
}

/** How many points a lead has by a rule, and what for. `events`: when each thing has happened with it. */
export function scoreLead(
  { conditions, engagement }: Pick<ScoringRule, 'conditions' | 'engagement'>,
  facts: Facts,
  events: Readonly<Record<EngagementEvent, readonly string[]>>,
): ScoringResult {
  const explanation = conditions.map(({ id, points, ...condition }) => {
    const matched = evaluateConditions(condition, facts)
    return { conditionId: id, matched, points: matched ? points : 0 }
  })
  const scalarScore = explanation.reduce((sum, { points }) => sum + points, 0)
  if (!engagement.length) return { score: scalarScore, scalarScore, explanation }
  const weighed = engagement.map(weight => weigh(weight, events[weight.event], facts.now))
  const score = Math.round(weighed.reduce((sum, { points }) => sum + points, 0))
  return {
    score: scalarScore + score,
    scalarScore,
    explanation,
    engagement: { score, explanation: weighed.map(each => ({ ...each, points: Math.round(each.points) })) },
  }
}
