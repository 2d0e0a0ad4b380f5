import { addDays, type Day } from '#common/core/days.ts'
import type { CoverageReason } from '#common/crm/operations/agreements/coverage.ts'

/** WATCH: something is due soon. AT_RISK: something is late, or nothing covers the customer any more. The worst stands last. */
export const SUCCESS_STATES = ['HEALTHY', 'WATCH', 'AT_RISK'] as const
export type SuccessState = (typeof SUCCESS_STATES)[number]

export const SUCCESS_INDICATORS = ['ONBOARDING', 'TICKETS', 'COVERAGE', 'RENEWAL'] as const

export interface SuccessIndicator {
  kind: (typeof SUCCESS_INDICATORS)[number]
  state: SuccessState
}

/** What is known of the customer of a won deal. What there is none of says nothing about them. */
export interface SuccessFacts {
  /** Of the tasks with which the customer begins: when those are due that are not done. */
  tasks?: (Day | null | undefined)[]
  /** Of their open tickets: the next deadline of each, as an instant. */
  tickets?: (string | null | undefined)[]
  /** Of all that was ever agreed for them. */
  coverage?: CoverageReason[]
  /** When the next of that ends, or the last has. */
  renews_at?: string | null
}

const SOON_DAYS = 7
const RENEWAL_DAYS = 60

const inDays = (instant: string, days: number) => new Date(Date.parse(instant) + days * 86_400_000).toISOString()

/** The worst of these. */
const worstOf = (states: readonly SuccessState[]) => SUCCESS_STATES.findLast(state => states.includes(state))

const stateAt = (due: string | null | undefined, now: string, soon: string): SuccessState =>
  !due || due >= soon ? 'HEALTHY' : due < now ? 'AT_RISK' : 'WATCH'

/** How it stands with a customer: as bad as the worst that is known. Nothing if nothing is. */
export function successOf(
  { tasks, tickets, coverage, renews_at }: SuccessFacts,
  { now, today }: { now: string; today: Day },
) {
  const known: { [Kind in SuccessIndicator['kind']]?: SuccessState } = {
    ONBOARDING: tasks?.length
      ? worstOf(tasks.map(due => stateAt(due?.slice(0, 10), today, addDays(today, SOON_DAYS + 1))))
      : tasks && 'HEALTHY',
    TICKETS: tickets && worstOf(['HEALTHY', ...tickets.map(due => stateAt(due, now, inDays(now, SOON_DAYS)))]),
    COVERAGE: coverage && (coverage.includes('ELIGIBLE') ? 'HEALTHY' : 'AT_RISK'),
    RENEWAL: renews_at ? stateAt(renews_at, now, inDays(now, RENEWAL_DAYS)) : undefined,
  }
  const indicators = SUCCESS_INDICATORS.flatMap(kind => (known[kind] ? { kind, state: known[kind] } : []))
  return { indicators, health: worstOf(indicators.map(({ state }) => state)) }
}
