import type { AutomationRuleFields } from '#common/automations/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Rule = RecordOf<'AutomationRule'>

/** In which currency the newest amounts are counted in a field of conditions, as far as the caller sees them. */
export const findUsualCurrency = read<(input: { field: string }) => { currency: string | null }>()

/** Without a name it is called by what it does. Whoever may not manage automations gets one that runs as them, once it is approved. */
export const createAutomationRule = change<(input: AutomationRuleFields) => Rule>()

/**
 * With the revision that its editor began with, it is refused if somebody has changed the rule since. What somebody changes in an active rule on
 * an event of the CRM stays a draft until they `publish` it, then or later. `draft_json: null` lets the draft go.
 */
export const updateAutomationRule =
  change<
    (
      input: Partial<AutomationRuleFields> & { rule_id: string; base?: string; publish?: boolean; draft_json?: null },
    ) => Rule
  >()

export const deleteAutomationRule = change<(input: { rule_id: string }) => { deleted: true }>()
