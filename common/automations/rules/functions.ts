import type { AutomationRuleFields } from '#common/automations/records.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Rule = RecordOf<'AutomationRule'>

/** Without a name it is called by what it does. Whoever may not manage automations gets one that runs as them, once it is approved. */
export const createAutomationRule = change<(input: AutomationRuleFields) => Rule>()

/** With the revision that its editor began with, it is refused if somebody has changed the rule since. */
export const updateAutomationRule =
  change<(input: Partial<AutomationRuleFields> & { rule_id: string; base?: string }) => Rule>()

export const deleteAutomationRule = change<(input: { rule_id: string }) => { deleted: true }>()
