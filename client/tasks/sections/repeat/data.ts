import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/repeats/functions.ts'

const { manageRepeatRule } = callable(functions)

export async function saveRepeatRule(request: functions.RepeatRequest) {
  const { rule } = await manageRepeatRule(request)
  const action = rule.version === 1 ? 'created' : 'updated'
  publishEntityChange('RepeatRule', action, rule, 'confirmed', newClientRequestId('repeat'))
}
