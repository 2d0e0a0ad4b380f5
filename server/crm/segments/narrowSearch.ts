import { isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { AutomationCondition, ConditionGroup, ConditionMember } from '#common/automations/model/rule.ts'
import type { SearchOf } from '#common/core/search.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { wordsOf } from '#common/core/words.ts'
import { type FieldName, fieldsOf } from '#common/crm/records/fields.ts'

type Search = Required<Pick<SearchOf<'CrmCustomer'>, 'where' | 'text'>>

const types = new Map<string, string>(fieldsOf('CUSTOMER').map(({ name, type }) => [name, type]))
const isChosen = new Set(['word', 'person', 'team', 'lifecycle', 'territory'])

/** Those that must all be met, whatever the others say. */
export const necessary = (group: ConditionGroup): ConditionMember[] =>
  group.operator === 'AND' || (group.operator === 'OR' && group.conditions.length === 1)
    ? group.conditions.flatMap(each => (isConditionGroup(each) ? necessary(each) : each))
    : [group]

const dayOf = (value: AutomationCondition['value']) => /^\d{4}-\d\d-\d\d/.exec(toLatinDigits(String(value ?? '')))?.[0]

/** From which day to which one, if a condition asks for that. */
function daysOf({ op, value, secondaryValue }: AutomationCondition) {
  const [first, last] = [dayOf(value), dayOf(secondaryValue)]
  if (!first) return
  if (['after', 'greater_than', 'at_least'].includes(op)) return [first, '']
  if (['before', 'less_than', 'at_most'].includes(op)) return ['', first]
  return op === 'between' && last ? [first, last] : undefined
}

/**
 * What the database can tell of such conditions by itself: whom it leaves out does not meet them, and the others are looked at one by one.
 * Without that, there would soon be too many.
 */
export function narrowSearch(conditions: ConditionGroup | null, me: string): Search {
  const where: Search['where'] = []
  const words: string[] = []
  for (const condition of conditions ? necessary(conditions) : []) {
    if (isConditionGroup(condition)) continue
    const { op } = condition
    const field = condition.field as FieldName<'CUSTOMER'>
    const type = types.get(field) ?? ''
    const wanted = String(condition.value ?? '').trim()
    if (field === 'name' && ['is', 'contains', 'starts_with', 'ends_with'].includes(op))
      words.push(...wordsOf(wanted).filter(word => word.length > 2)) // shorter ones are found at the beginning of a word alone
    const days = ['day', 'instant'].includes(type) && daysOf(condition)
    if (days) where.push({ field, texts: days, isRange: true })
    if (!isChosen.has(type)) continue
    if (op === 'is_me') where.push({ field, texts: [me] })
    if (wanted && (op === 'is' || op === 'is_not')) where.push({ field, texts: [wanted], isNot: op === 'is_not' })
  }
  return { where, text: words.join(' ') }
}
