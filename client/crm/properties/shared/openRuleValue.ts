import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { CrmField } from '#common/crm/records/fields.ts'

export interface RuleValue {
  field: CrmField
  value: unknown
  /** What the value is called, if there is one. */
  named: string
  onSave: (value: unknown, named: string) => void
}

/** Asks what a rule is to write into a property, where that takes more than a word. */
export const openRuleValue = createCrmDialog<RuleValue>(() => import('#client/crm/properties/RuleValueDialog.tsx'))
