import type { AutomationRuleEditorProps } from '#client/automations/editor/AutomationRuleEditor.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Writes a new rule over any page, or changes one. */
export const openRuleEditor = createDialog<Omit<AutomationRuleEditorProps, 'onClose' | 'mode' | 'beside'>>(
  () => import('#client/automations/editor/AutomationRuleEditor.tsx'),
)
