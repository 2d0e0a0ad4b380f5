import { z } from 'zod'
import type { PackRule } from '#common/automations/packs/builtInAutomationPacks.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import type { RecordOf } from '#common/core/records.ts'
import { notAnExport, wrongRule } from '#server/automations/packs/errors.ts'
import { ruleFields } from '#server/automations/rules/ruleShape.ts'

type Rule = RecordOf<'AutomationRule'>

/** What a rule does, without whose it is and as whom it runs. */
export const toPackRule = ({ name, trigger_json, conditions_json, actions_json }: Rule): PackRule => ({
  name,
  triggerJson: trigger_json,
  conditionsJson: conditions_json ?? null,
  actionsJson: actions_json,
})

const everywhere = { scope_type: 'WORKSPACE', scope_id: null } as const

/** A rule of somebody who does not say yet as whom it runs. */
export const fromPackRule = (
  { name, triggerJson, conditionsJson, actionsJson }: PackRule,
  is_active: boolean,
): AutomationRuleFields => ({
  name,
  ...everywhere,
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
  rules: rules.map(rule => ({
    ...toPackRule(rule),
    scopeType: rule.scope_type,
    scopeId: rule.scope_id ?? null,
  })),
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
    const { name, scopeType, scopeId } = rule
    const fields = { ...fromPackRule(rule as unknown as PackRule, false), scope_type: scopeType, scope_id: scopeId }
    const checked = shape.safeParse(fields)
    if (!checked.success) throw wrongRule(name.slice(0, 200))
    return checked.data
  })
}
