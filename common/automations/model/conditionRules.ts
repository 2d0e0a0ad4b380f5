/*
 * Decides which fields the conditions of a rule may use after a given event, and tells what is
 * wrong with conditions already written. The first function yields catalogue entries with the
 * comparisons each allows; the last takes such entries and holds every single condition, however
 * deeply grouped, against them. Between the two, a check names the inputs a condition still lacks
 * as plain keys, which are put into words only at the end.
 */
import {
  catalogueNameOf,
  type ConditionFieldEntry,
  conditionFieldEntry,
} from '#common/automations/catalogue/conditionFields.ts'
import { eventOf, type TriggerFilters } from '#common/automations/catalogue/events.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { textIn } from '#common/automations/model/copy.ts'
import { type AutomationCondition, CALCULATIONS, type ConditionMember } from '#common/automations/model/rule.ts'
import type { Language } from '#common/core/text/language.ts'

/**
 * Comparisons that are complete by themselves, so no value is asked for.
 */
export const OPERATORS_WITHOUT_VALUES: ReadonlySet<string> = new Set([
  'is_set',
  'is_not_set',
  'is_me',
  'is_today',
  'is_tomorrow',
  'is_overdue',
  'is_empty',
  'is_not_empty',
  'has_any',
  'has_none',
])

/** What the conditions of a rule with this trigger can look at. */
export function availableConditionFields(event: string, filters: TriggerFilters = {}): readonly ConditionFieldEntry[] {
  // An event that can be listened to on a list counts as having a task, even if it hands none to
  // the first step.
  const hasTask = !!triggerTaskContext(event) || eventOf(event)?.scopes?.includes('LIST')
  const { facts = [], factsFor } = eventOf(event) ?? {}
  return [...facts, ...(factsFor?.(filters) ?? [])].flatMap(value => {
    // Names without a catalogue entry are dropped from the result.
    const fact = conditionFieldEntry(value)
    // `value` becomes the name the event uses for the fact. Without a task, the narrower operators
    // apply where the entry has them.
    return fact ? [{ ...fact, value, operators: (!hasTask && fact.operatorsWithoutTask) || fact.operators }] : []
  })
}

type Input = 'fieldKey' | 'calculation' | 'statusKey' | 'valueFieldKey' | 'value' | 'secondaryValue'

/**
 * 0 and false count as filled in, so a condition may compare with them.
 */
const isBlank = (value: unknown) =>
  value === null || value === undefined || (typeof value === 'string' && !value.trim())

export function missingConditionInputs(condition: AutomationCondition): Input[] {
  const { field, op, value, secondaryValue, fieldKey, metaKey, valueFieldKey, calculation, statusKey } = condition
  const missing: Input[] = []
  // Editors leave the source behind when somebody chooses another field.
  const isCompared = field === 'custom_field' && condition.valueSource === 'field'
  // Either key is enough to name the custom field.
  if (field === 'custom_field' && isBlank(fieldKey) && isBlank(metaKey)) missing.push('fieldKey')
  // One key covers three inputs: both fields and a known calculation. However many are missing, it
  // is reported once.
  if (field === 'calculated_value') {
    const isKnown = !!calculation && CALCULATIONS.includes(calculation)
    if (isBlank(fieldKey) || isBlank(valueFieldKey) || !isKnown) missing.push('calculation')
  }
  if (field === 'time_in_status' && isBlank(statusKey)) missing.push('statusKey')
  if (isCompared && isBlank(valueFieldKey)) missing.push('valueFieldKey')
  // A comparison with another field has its right side in `valueFieldKey`, so no value is asked
  // for.
  if (!OPERATORS_WITHOUT_VALUES.has(op) && !isCompared && isBlank(value)) missing.push('value')
  // Asked for in addition to the value: `between` with 3 and no end gives just 'secondaryValue',
  // and with neither gives both.
  if (op === 'between' && isBlank(secondaryValue)) missing.push('secondaryValue')
  return missing
}

/** What is wrong with conditions, in the words of whoever writes them. */
export function conditionIssues(
  conditions: readonly ConditionMember[],
  fields: readonly Pick<ConditionFieldEntry, 'value' | 'operators'>[],
  language: Language = 'en',
) {
  const t = textIn(language)
  return conditions.flatMap(flattenConditions).flatMap(condition => {
    const label = automationTokenLabel(condition.field, language)
    // A condition may carry the event's own name for a field or one that the catalogue translates,
    // so both are tried.
    const entry = fields.find(({ value }) => value === condition.field || value === catalogueNameOf(condition.field))
    // Nothing else is reported for an unknown field, as there is no entry whose operators could be
    // checked.
    if (!entry) return [t('Choose a different condition for this trigger: {0}', label)]
    // The `Record` type makes the compiler demand a text for each input. They are functions, so
    // only those needed are put into words.
    const texts: Record<Input, () => string> = {
      fieldKey: () => t('Choose a custom field for this condition.'),
      calculation: () => t('Choose two numeric fields and a calculation.'),
      statusKey: () => t('Choose a status to measure.'),
      valueFieldKey: () => t('Choose the field to compare.'),
      value: () => t('Enter a value for {0}.', label),
      secondaryValue: () => t('Enter the end of the range for {0}.', label),
    }
    return [
      ...(entry.operators.includes(condition.op) ? [] : [t('Choose a comparison for {0}.', label)]),
      ...missingConditionInputs(condition).map(input => texts[input]()),
    ]
  })
}
