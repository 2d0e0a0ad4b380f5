import { conditionFieldEntry } from '#common/automations/catalogue/conditionFields.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import type { Fact, Facts } from '#common/automations/model/facts.ts'

/** What conditions learn of an event, and of the task with which it comes. */
export const factsOfEvent = (known: ConditionFacts): Facts => ({
  ...known,
  factOf(condition): Fact | undefined {
    const { read, of, named } = conditionFieldEntry(condition.field) ?? {}
    if (read || !of) return read?.(known, condition)
    const value = known.context[of]
    if (Array.isArray(value)) return { is: value }
    return { is: named && typeof value === 'string' ? [value, known.names?.[value]] : value }
  },
})
