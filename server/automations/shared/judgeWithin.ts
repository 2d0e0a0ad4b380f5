import { type Budget, openBudget } from '#common/automations/model/openBudget.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { conditionsTooLong } from '#server/automations/errors.ts'

/** What takes longer is slow. Of that, each workspace has so much at once, and then this part of everybody's time. */
const SLOW_MS = 5
const MOST_MS = 500
const PART = 0.02
const MOST_KEPT = 10_000

const slow = new Set<string>()
const spent = new Map<string, { ms: number; at: number }>()

function spentBy(workspace: string) {
  const { ms = 0, at = 0 } = spent.get(workspace) ?? {}
  return Math.max(0, ms - (Date.now() - at) * PART)
}

/**
 * Judges conditions that people of a workspace have written, for which everybody else waits. It refuses those that take too long, and slow ones
 * that come again and again. `rule`: what was slow is known by this the next time, so that the other rules of the workspace go on.
 *
 *     judgeWithin(workspace, rule.id, budget => evaluateConditions(rule.conditions_json, facts, budget))
 */
export function judgeWithin<Result>(workspace: string, rule: string, judge: (budget: Budget) => Result) {
  if (slow.has(rule) && spentBy(workspace) > MOST_MS) throw conditionsTooLong()
  const start = performance.now()
  try {
    return judge(openBudget(conditionsTooLong))
  } finally {
    const took = performance.now() - start
    if (took > SLOW_MS) {
      setWithLimit(slow, rule, undefined, MOST_KEPT)
      setWithLimit(spent, workspace, { ms: spentBy(workspace) + took, at: Date.now() }, MOST_KEPT)
    } else slow.delete(rule)
  }
}
