import type { CrmField, FieldType } from '#common/crm/records/fields.ts'

/** What stands on paper in a word or a number. */
const types: readonly FieldType[] = [
  ...(['text', 'textarea', 'number', 'day', 'flag', 'email', 'phone', 'website'] as const),
  ...(['choice', 'choices', 'price', 'formula'] as const),
]

/** Those fields that a workspace has defined for its records which the items of a quotation have too. */
export const itemFieldsOf = (own: readonly CrmField[]) =>
  own.filter(field => field.own?.schema.commercialOutput && types.includes(field.type))
