import { events, facts, families, steps } from '#common/automations/catalogue/allRules.ts'
import { conditionFieldEntry } from '#common/automations/catalogue/conditionFields.ts'
import { type Label, textIn } from '#common/automations/catalogue/copy.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords } from '#common/core/text/words.ts'

const operators: Readonly<Record<string, Label>> = {
  is: 'is',
  is_not: 'is not',
  changed_from: 'changed from',
  changed_to: 'changed to',
  contains: 'contains',
  does_not_contain: 'does not contain',
  starts_with: 'starts with',
  ends_with: 'ends with',
  matches_regex: 'matches the pattern',
  greater_than: 'is more than',
  less_than: 'is less than',
  at_least: 'is at least',
  at_most: 'is at most',
  between: 'is between',
  before: 'is before',
  after: 'is after',
  is_today: 'is today',
  is_tomorrow: 'is tomorrow',
  is_overdue: 'is overdue',
  is_set: 'is set',
  is_not_set: 'is not set',
  is_empty: 'is empty',
  is_not_empty: 'is not empty',
  is_me: 'is me',
  has_any: 'has people',
  has_none: 'has no people',
}

/** How people call an event, a step, a field of a condition or a comparison. */
export function automationTokenLabel(key: string, language: Language, fallback?: string) {
  if (Object.hasOwn(operators, key)) return textIn(language)(operators[key]!)
  const entry = [events, steps, facts].find(entries => Object.hasOwn(entries, key))?.[key] ?? conditionFieldEntry(key)
  return entry ? sayWords(entry.name, language) : (fallback ?? key)
}

export const familyLabel = (family: string, language: Language) =>
  Object.hasOwn(families, family) ? sayWords(families[family]!.name, language) : family
