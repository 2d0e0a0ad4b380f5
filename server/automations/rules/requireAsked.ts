import { events } from '#common/automations/catalogue/allRules.ts'
import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import { ANSWER_FACT } from '#common/forms/answerFacts.ts'
import { amountField, formSchemaElements } from '#common/forms/schema.ts'
import { formWithoutAmount, formWithoutQuestion } from '#server/automations/errors.ts'
import type { Changing, Followed } from '#server/core/feature.ts'

type Rule = Pick<
  RecordOf<'AutomationRule'>,
  'scope_type' | 'scope_id' | 'trigger_json' | 'conditions_json' | 'actions_json'
>

/** Of these events, conditions can ask for the amount. */
const withAmount = Object.keys(events).filter(type => events[type]!.facts.includes('amount'))

const formOf = ({ scope_type, scope_id, trigger_json }: Rule) =>
  (scope_type === 'FORM' && scope_id) || trigger_json.filtersJson.formId

const askedBy = ({ conditions_json, actions_json }: Rule) =>
  [conditions_json, ...flattenActions(actions_json).map(branchConditions)].flatMap(flattenConditions)

const comparesAmount = (rule: Rule) => askedBy(rule).some(({ field }) => field === 'amount')

/** Nobody publishes a form without the amount or the question by which a rule decides: the decision would never be made. */
export async function requireAsked(changes: Followed<'FormVersion'>[], c: Changing) {
  for (const { id, action, workspaceId } of changes) {
    if (action !== 'created') continue
    const inside = c.systemIn(workspaceId)
    const { form_id, schema_json } = await inside.get('FormVersion', id)
    const [, before] = await inside.list('FormVersion', { query: { form_id }, sort: '-created_date', limit: 2 })
    const kept = formSchemaElements(schema_json).map(element => element.id)
    const gone = formSchemaElements(before?.schema_json).filter(element => !kept.includes(element.id))
    const hasAmount = !!amountField(schema_json)
    if (hasAmount && !gone.length) continue
    const rules = await inside.list('AutomationRule', { limit: 10_000 })
    const needsAmount = (rule: RecordOf<'AutomationRule'>) =>
      withAmount.includes(rule.event) && formOf(rule) === form_id && comparesAmount(rule)
    if (!hasAmount && rules.some(needsAmount)) throw formWithoutAmount()
    const asked = new Set(rules.flatMap(askedBy).map(({ field }) => field))
    const missing = gone.find(element => asked.has(`${ANSWER_FACT}${form_id}/${element.id}`))
    if (missing) throw formWithoutQuestion(missing.label)
  }
}

/** The same for a rule that somebody writes for a form. */
export async function checkAmount(c: Changing, rule: Rule) {
  const id = formOf(rule)
  if (!id || !comparesAmount(rule)) return
  const [form] = await c.asSystem.list('Form', { query: { id } })
  if (form && !amountField(form.schema_json)) throw formWithoutAmount()
}
