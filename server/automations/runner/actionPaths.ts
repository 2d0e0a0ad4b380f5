import { branchActions, hasWays } from '#common/automations/model/conditionGroups.ts'
import type { ActionPath, AutomationAction } from '#common/automations/model/rule.ts'
import type { ActionResult } from '#common/automations/model/run.ts'
import { isSame } from '#common/core/isSame.ts'

/** The list in which a step stands. */
function listAround(actions: AutomationAction[], path: ActionPath): AutomationAction[] {
  const [index, branch, ...rest] = path as [number, ('then' | 'otherwise')?, ...ActionPath]
  if (!branch) return actions
  const around = actions[index]
  return around ? listAround(branchActions(around, branch), rest) : []
}

export const actionAt = (actions: AutomationAction[], path: ActionPath): AutomationAction | undefined =>
  listAround(actions, path)[path.at(-1) as number]

/**
 * Whether each place holds a step of the same sort, also behind decisions. Whoever waits at one then goes on at the same. Steps that nobody
 * has edited yet may lack the id that they get then.
 */
export const areAlike = (steps: AutomationAction[], others: AutomationAction[]): boolean =>
  steps.length === others.length &&
  steps.every((step, at) => {
    const other = others[at]!
    if (step.type !== other.type || (step.id && step.id !== other.id)) return false
    return (
      !hasWays(step.type) ||
      (['then', 'otherwise'] as const).every(way => areAlike(branchActions(step, way), branchActions(other, way)))
    )
  })

/** A step of a run becomes what somebody has made of it in the rule since, unless other steps stand there by now. */
export function correctStep(done: AutomationAction[], now: AutomationAction[], path: ActionPath) {
  const at = path.at(-1) as number
  const [steps, others] = [listAround(done, path), listAround(now, path)]
  const isMoved = steps.some((step, index) => index !== at && isSame(step, others[at]))
  if (areAlike(done, now) && !isMoved) steps[at] = others[at]!
}

/** The step after this one, or after the branch that ends with it. */
export function pathAfter(actions: AutomationAction[], path: ActionPath): ActionPath | null {
  const next = [...path.slice(0, -1), (path.at(-1) as number) + 1]
  if (actionAt(actions, next)) return next
  return path.length > 1 ? pathAfter(actions, path.slice(0, -2)) : null
}

/** How the result of a step names its place. */
export const placeOf = (path: ActionPath): Pick<ActionResult, 'index' | 'stepPath'> => ({
  index: path.at(-1) as number,
  stepPath: path.slice(0, -1).join('.'),
})

export const isAt =
  (path: ActionPath) =>
  ({ index, stepPath }: Pick<ActionResult, 'index' | 'stepPath'>) =>
    index === path.at(-1) && stepPath === path.slice(0, -1).join('.')

/** The other way round. Nothing for what names no place. */
export function readPath({ index, stepPath }: Pick<ActionResult, 'index' | 'stepPath'>): ActionPath | undefined {
  const parts = stepPath ? stepPath.split('.') : []
  const isPath = parts.every((part, at) => (at % 2 ? part === 'then' || part === 'otherwise' : /^\d{1,3}$/.test(part)))
  if (!isPath || parts.length % 2) return
  return [...parts.map(part => (/^\d/.test(part) ? Number(part) : (part as 'then'))), index]
}
