import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { ConditionMember } from '#common/automations/model/rule.ts'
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

interface PersonalFacts {
  /** Whether it answers for a field of conditions. */
  isAsked: (field: string) => boolean
  read: (event: AutomationEvent, asked: readonly string[], person: Reading) => Promise<Partial<ConditionFacts>>
  /** In which currency the newest amount is counted that they see in such a field. */
  findCurrency: (field: string, person: Reading) => Promise<string | null | undefined>
}

const personal: PersonalFacts[] = []

/** The same for what not everybody sees: nobody learns by a rule what is hidden from them. It is read once for each person of the rules. */
export const offerPersonalFacts = (facts: PersonalFacts) => void personal.push(facts)

export const findCurrency = async (field: string, person: Reading) =>
  personal.find(({ isAsked }) => isAsked(field))?.findCurrency(field, person)

type Conditions = readonly (ConditionMember | null | undefined)[]
const fieldsIn = (conditions: Conditions) => [
  ...new Set(conditions.flatMap(flattenConditions).map(({ field }) => field)),
]

export const asksPersonally = (conditions: Conditions) =>
  fieldsIn(conditions).some(field => personal.some(({ isAsked }) => isAsked(field)))

/** Reads what conditions ask, as far as one person sees it. */
export async function readPersonalFacts(
  event: AutomationEvent,
  conditions: Conditions,
  person: Reading | undefined,
): Promise<Partial<ConditionFacts>> {
  const asked = fieldsIn(conditions)
  const known = await Promise.all(
    personal.flatMap(({ isAsked, read }) => (person && asked.some(isAsked) ? read(event, asked, person) : [])),
  )
  return Object.assign({}, ...known) as Partial<ConditionFacts>
}
