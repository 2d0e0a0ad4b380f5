import '#server/crm/sales/scoring/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const leadOver = refusal(409, 'CRM_LEAD_OVER', 'What is archived or converted is not evaluated any more.')
export const ruleGone = refusal(409, 'CRM_SCORING_RULE_GONE', 'This rule is not used any more. Choose another one.')
