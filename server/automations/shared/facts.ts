import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

/** Reads as the system, in the workspace of the event. */
export type Inside = ReturnType<Reading['systemIn']>

interface OfferedFacts {
  /** The fields of conditions that need it. Nothing is read unless one of them is asked for. */
  fields: readonly string[]
  read: (about: { event: AutomationEvent; task?: RecordOf<'Task'> }, inside: Inside) => Promise<Partial<ConditionFacts>>
}

const offered: OfferedFacts[] = []

/**
 * Reads what conditions compare, for the `facts` in the `rules.ts` of a feature to which an event and its task say nothing themselves. It
 * stands in its `offerToRules.ts`.
 */
export const offerFacts = (facts: OfferedFacts) => void offered.push(facts)

export const offeredFacts: readonly OfferedFacts[] = offered
