import { stepOf } from '#common/automations/catalogue/actions.ts'
import { branchActions } from '#common/automations/model/conditionGroups.ts'
import type { ActionPath, AutomationAction } from '#common/automations/model/rule.ts'

export const makesTask = ({ type }: Pick<AutomationAction, 'type'>) => stepOf(type)?.task === 'makes'

/** What people call the task that such a step makes. Empty as long as it has no name. */
export const nameOfMade = ({ params, presentation }: AutomationAction) =>
  presentation?.name || String((params.title as string) || '')

/** The steps that have made a task before this one, whichever ways the rule has taken. */
export function earlierTasks(actions: readonly AutomationAction[], path: ActionPath): AutomationAction[] {
  const [index, way, ...rest] = path as [number, ('then' | 'otherwise')?, ...ActionPath]
  const before = actions.slice(0, index).filter(makesTask)
  const around = actions[index]
  return way && around ? [...before, ...earlierTasks(branchActions(around, way), rest)] : before
}
