import type { PlanningQuery } from '#common/planning/planningQuery.ts'

/** All that the tasks of a report must be, the newest choice first. */
export const pickedSignals = ({ signal, also }: PlanningQuery) => [
  ...new Set([signal, ...(also?.split(',') ?? [])].flatMap(each => each || [])),
]

/** Takes one of these back. */
export function withoutSignal(query: PlanningQuery, signal: string): PlanningQuery {
  const [first, ...others] = pickedSignals(query).filter(each => each !== signal)
  return { signal: first, also: others.join(',') }
}
