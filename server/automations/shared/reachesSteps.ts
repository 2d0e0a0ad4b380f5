import { parametersOf } from '#common/automations/catalogue/actions.ts'
import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { Kind } from '#common/core/records.ts'
import type { Reading } from '#server/core/feature.ts'

const kinds: { [Of in ParameterKind]?: Kind } = {
  list: 'List',
  space: 'Space',
  task: 'Task',
  template: 'TaskTemplate',
  channel: 'ChatChannel',
  form: 'Form',
}
/** Where steps add something. */
const written: readonly Kind[] = ['List', 'Space']

/** Whether the caller reaches all that these steps name, and may add to it where they do. Each step asks again when it is done. */
export async function reachesSteps(actions: readonly AutomationAction[], c: Reading) {
  const named = flattenActions(actions).flatMap(({ type, params }) =>
    parametersOf(type).flatMap(([name, { kind }]) => {
      const [of, id] = [kinds[kind], params[name]]
      return of && typeof id === 'string' && id ? [{ of, id }] : []
    }),
  )
  const reached = await Promise.all(named.map(({ of, id }) => c.holds(of, id, written.includes(of) ? 'EDIT' : 'VIEW')))
  return !reached.includes(false)
}
