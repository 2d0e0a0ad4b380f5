import { z } from 'zod'
import type { PackRule } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import type { RecordOf } from '#common/core/records.ts'
import { notAnExport, wrongRule } from '#server/automations/packs/errors.ts'
import { ruleFields } from '#server/automations/rules/ruleShape.ts'

type Rule = RecordOf<'AutomationRule'>

/** What a rule does and where, without whose it is and as whom it runs. */
export const toPackRule = ({
  name,
  scope_type,
  scope_id,
  trigger_json,
  conditions_json,
  actions_json,
}: Omit<AutomationRuleFields, 'run_as_user_email' | 'is_active'>): PackRule => ({
  name,
  scopeType: scope_type,
  scopeId: scope_id ?? null,
  triggerJson: trigger_json,
  conditionsJson: conditions_json ?? null,
  actionsJson: actions_json,
})

/** A rule of somebody who does not say yet as whom it runs. */
export const fromPackRule = (
  { name, scopeType = 'WORKSPACE', scopeId = null, triggerJson, conditionsJson, actionsJson }: PackRule,
  is_active: boolean,
): AutomationRuleFields => ({
  name,
  scope_type: scopeType,
  scope_id: scopeId,
  run_as_user_email: '',
  trigger_json: triggerJson,
  conditions_json: conditionsJson,
  actions_json: actionsJson,
  is_active,
})

const format = 'ririda-automations'

export const toDocument = (rules: Rule[]) => ({
  format,
  version: 1,
  rules: rules.map(toPackRule),
})

const document = z.object({
  format: z.literal(format),
  version: z.literal(1),
  rules: z
    .array(z.looseObject({ name: z.string() }))
    .min(1)
    .max(1_000),
})
const shape = z.object(ruleFields)

/** The rules of a document, paused. Each is checked as if somebody had just written it. */
export function readDocument(text: string): AutomationRuleFields[] {
  let value: unknown
  try {
    value = JSON.parse(text)
  } catch {
    throw notAnExport()
  }
  const read = document.safeParse(value)
  if (!read.success) throw notAnExport()
  return read.data.rules.map(rule => {
    const checked = shape.safeParse(fromPackRule(rule as unknown as PackRule, false))
    if (!checked.success) throw wrongRule(rule.name.slice(0, 200))
    return checked.data
  })
}
