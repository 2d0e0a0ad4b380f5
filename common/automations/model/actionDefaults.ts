/*
 * Completes steps from the defaults of their catalogue entries, going down into both lists of
 * steps that have ways.
 */
import { stepOf } from '#common/automations/catalogue/actions.ts'
import { branchActions, hasWays } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

/** The steps with all that they do where nobody has said anything else. */
export function withActionDefaults(
  actions: readonly AutomationAction[],
  statusOptions: readonly { value: string; group?: string | null }[] = [],
): AutomationAction[] {
  // A finished status is preferred, then the first one offered, then the plain word 'done'.
  const finished = statusOptions.find(({ group }) => group === 'done' || group === 'closed')
  const status = (finished ?? statusOptions[0])?.value ?? 'done'
  return actions.map(action => {
    const { default: missing = {}, mend } = stepOf(action.type) ?? {}
    const params: AutomationAction['params'] = { ...action.params }
    // Only null and undefined are filled in; an empty text, 0 or false stays as chosen. `mend`
    // runs afterwards and so sees the defaults too.
    for (const [name, value] of Object.entries(missing)) params[name] ??= value
    Object.assign(params, mend?.(params, { status }))
    if (hasWays(action.type))
      for (const path of ['then', 'otherwise'] as const)
        params[path] = withActionDefaults(branchActions(action, path), statusOptions)
    return { ...action, params }
  })
}
