import type { PlanningQuery } from '#common/planning/planningQuery.ts'

/** Who goes from one finding to another means what is both: the first stays as a further condition. */
export function mergePlanningSignal(current: PlanningQuery, next: PlanningQuery): PlanningQuery {
  if (!current.signal || !next.signal || current.signal === next.signal) return next
  const also = (next.also || current.also || '').split(',').filter(Boolean)
  return { ...next, also: [...new Set([...also, current.signal])].join(',') }
}
