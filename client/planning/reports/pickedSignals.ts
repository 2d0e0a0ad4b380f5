import { mergePlanningSignal } from '#common/planning/mergePlanningSignal.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'

/** All that the tasks of a report must be, the newest choice first. */
export const pickedSignals = ({ signal, also }: PlanningQuery) => [
  ...new Set([signal, ...(also?.split(',') ?? [])].flatMap(each => each || [])),
]

/** Narrows the report to those that are this too. */
export function withSignal(query: PlanningQuery, wanted: string): PlanningQuery {
  const { signal, also } = mergePlanningSignal(query, { ...query, signal: wanted })
  return { signal, also }
}

/** Takes one of these back. */
export function withoutSignal(query: PlanningQuery, signal: string): PlanningQuery {
  const [first, ...others] = pickedSignals(query).filter(each => each !== signal)
  return { signal: first, also: others.join(',') }
}
