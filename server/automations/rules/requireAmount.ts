import { branchConditions, flattenActions, flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import { amountField } from '#common/forms/schema.ts'
import { formWithoutAmount } from '#server/automations/errors.ts'
import type { Changing, Followed } from '#server/core/feature.ts'

const comparesAmount = ({ conditions_json, actions_json }: RecordOf<'AutomationRule'>) =>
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
    const rules = await inside.list('AutomationRule', { query: { scope_id: form_id }, limit: 1000 })
    if (rules.some(comparesAmount)) throw formWithoutAmount()
  }
}
