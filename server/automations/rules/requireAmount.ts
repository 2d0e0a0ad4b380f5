import { events } from '#common/automations/catalogue/allRules.ts'
import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import { amountField } from '#common/forms/schema.ts'
import { formWithoutAmount } from '#server/automations/errors.ts'
import type { Changing, Followed } from '#server/core/feature.ts'

type Rule = Pick<
  RecordOf<'AutomationRule'>,
  'scope_type' | 'scope_id' | 'trigger_json' | 'conditions_json' | 'actions_json'
>

/** Of these events, conditions can ask for the amount. */
const withAmount = Object.keys(events).filter(type => events[type]!.facts.includes('amount'))

const formOf = ({ scope_type, scope_id, trigger_json }: Rule) =>
  (scope_type === 'FORM' && scope_id) || trigger_json.filtersJson.formId

const comparesAmount = ({ conditions_json, actions_json }: Rule) =>
  [conditions_json, ...flattenActions(actions_json).map(branchConditions)]
    .flatMap(flattenConditions)
    .some(({ field }) => field === 'amount')

/** Nobody publishes a form without the amount by which a rule decides: the decision would never be made. */
export async function requireAmount(changes: Followed<'FormVersion'>[], c: Changing) {
  for (const { id, action, workspaceId } of changes) {
    if (action !== 'created') continue
    const inside = c.systemIn(workspaceId)
    const { form_id, schema_json } = await inside.get('FormVersion', id)
    if (amountField(schema_json)) continue
    const rules = await inside.list('AutomationRule', { query: { event: withAmount }, limit: 10_000 })
    if (rules.some(rule => formOf(rule) === form_id && comparesAmount(rule))) throw formWithoutAmount()
  }
}

/** The same for a rule that somebody writes for a form. */
export async function checkAmount(c: Changing, rule: Rule) {
  const id = formOf(rule)
  if (!id || !comparesAmount(rule)) return
  const [form] = await c.asSystem.list('Form', { query: { id } })
  if (form && !amountField(form.schema_json)) throw formWithoutAmount()
}
