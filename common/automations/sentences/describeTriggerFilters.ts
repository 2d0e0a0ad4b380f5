import { type AutomationEventType, eventOf, type TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { RuleFilter } from '#common/automations/catalogue/featureRules.ts'
import { filterValue } from '#common/automations/model/filterValue.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import { nameToday, valueName } from '#common/automations/sentences/valueNames.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords } from '#common/core/text/words.ts'

/** Where a rule keeps what the id or address beside it is called: "formId" and "formLabel". */
export const labelNameOf = (filter: string) => filter.replace(/(Id|Email)$/, 'Label')

/** What follows the name of a trigger: "Status changed" and " to Review". Nothing where everything is let through. */
export function describeTriggerFilters(
  event: AutomationEventType | '',
  filters: TriggerFilters = {},
  language: Language = 'en',
  names: AutomationNameMaps = {},
) {
  const { filters: known = {}, ownFilters } = eventOf(event) ?? {}
  if (ownFilters)
    return ownFilters.sentence(filters, {
      language,
      names,
      say: (words, ...values) => sayWords(words, language, ...values),
    })
  const nameOf = (name: string, { kind, choices }: RuleFilter) => {
    const value = filterValue(filters, name)
    const choice = choices?.[value]
    if (choice) return sayWords(choice, language).toLocaleLowerCase(language)
    return (
      nameToday(kind, value, names) ||
      (labelNameOf(name) !== name && filterValue(filters, labelNameOf(name))) ||
      (value && valueName(kind, value, language, names))
    )
  }
  return Object.entries(known)
    .map(([name, filter]) => {
      const said = nameOf(name, filter)
      return said && ` ${sayWords(filter.sentence, language, said)}`
    })
    .join('')
}
