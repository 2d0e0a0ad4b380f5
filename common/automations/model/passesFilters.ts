import { eventOf } from '#common/automations/catalogue/events.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { AutomationTrigger } from '#common/automations/model/rule.ts'

/** Whether an event is among those to which a rule has narrowed down what it listens to. A filter that says nothing lets everything through. */
export function passesFilters(
  { filtersJson }: AutomationTrigger,
  event: AutomationEvent,
  facts: Pick<ConditionFacts, 'now' | 'timeZone' | 'statuses'>,
) {
  const { filters = {}, ownFilters } = eventOf(event.type) ?? {}
  const wanted = (filtersJson ?? {}) as Readonly<Record<string, unknown>>
  return (
    (ownFilters?.passes?.(filtersJson ?? {}, event, facts) ?? true) &&
    Object.entries(filters).every(
      ([name, { passes }]) => wanted[name] == null || wanted[name] === '' || passes(String(wanted[name]), event, facts),
    )
  )
}
