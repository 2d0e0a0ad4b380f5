const equal = ['is', 'is_not'] as const
const filled = ['is_empty', 'is_not_empty'] as const
const partly = ['contains', 'does_not_contain'] as const

/** How conditions compare what they ask for. The first way is taken when somebody chooses the field. */
export const comparisons = {
  equal,
  filled,
  partly,
  text: [...partly, 'starts_with', 'ends_with', ...equal, ...filled, 'matches_regex'],
  number: [...equal, 'greater_than', 'less_than', 'between'],
  day: ['is_today', 'is_tomorrow', 'is_overdue', 'before', 'after', 'between', ...equal, 'is_set', 'is_not_set'],
  changed: ['changed_from', 'changed_to'],
  id: [...equal, ...filled],
  name: [...equal, ...partly, ...filled],
} as const

/** Of what is so or not. */
export const yesNo = {
  operators: ['is'],
  values: { true: ['Yes', 'بله', 'Evet'], false: ['No', 'خیر', 'Hayır'] },
  kind: 'flag',
} as const
