import { eventOf } from '#common/automations/catalogue/events.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import { filterValue } from '#common/automations/model/filterValue.ts'
import type { AutomationTrigger } from '#common/automations/model/rule.ts'

/** Whether an event is among those to which a rule has narrowed down what it listens to. A filter that says nothing lets everything through. */
export function passesFilters(
  { filtersJson }: AutomationTrigger,
  event: AutomationEvent,
  facts: Pick<ConditionFacts, 'now' | 'timeZone' | 'statuses' | 'priorities' | 'fields'>,
) {
  const { filters = {}, ownFilters } = eventOf(event.type) ?? {}
  return (
    (ownFilters?.passes?.(filtersJson ?? {}, event, facts) ?? true) &&
    Object.entries(filters).every(([name, { passes }]) => {
      const wanted = filterValue(filtersJson, name)
      return !wanted || passes(wanted, event, facts)
    })
  )
}
