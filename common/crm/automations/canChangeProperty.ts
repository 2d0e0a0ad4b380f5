import type { CrmField } from '#common/crm/records/fields.ts'

/** Whether a rule can change a property so: only days take the current one, and what is required is never emptied. */
export function canChangeProperty({ type, own }: CrmField, operation: string) {
  if (operation === 'CURRENT_DATE') return type === 'day'
  return operation !== 'CLEAR' || !own?.schema.required
}
