import { textIn } from '#client/automations/editor/copy.ts'
import { focusAction } from '#client/automations/editor/focusAction.ts'
import { newAction } from '#client/automations/editor/ruleDraft.ts'
import type { ActionPath, AutomationAction } from '#common/automations/model/rule.ts'

/** Changes the list in which one step of a rule stands, from outside of its editor. */
export interface StepEditor {
  selectedIndex: number
  /** How many steps the list has. */
  length: number
  /** Its last step has to stay: it is that of the rule itself. */
  keepLast: boolean
  /** What can be put among the steps. */
  kinds: { kind: string; label: string }[]
  insert: (kind: string, position: number) => void
  /** Brings a step into view. */
  edit: (position: number) => void
  /** By so many places, to the front if below zero. */
  move: (position: number, offset: number) => void
  remove: (position: number) => void
}

/** The list to which a path leads, if there still is one. */
function findList(actions: AutomationAction[], path: ActionPath) {
  let list: unknown = actions
  for (let at = 0; at < path.length; at += 2) {
    const [index, way] = path.slice(at, at + 2)
    if (!Array.isArray(list)) return
    list = (list[index as number] as AutomationAction | undefined)?.params[way as 'then' | 'otherwise']
  }
  return Array.isArray(list) ? (list as AutomationAction[]) : undefined
}

/** Nothing, where the drawing shows a step that the rule does not have any more. */
export function processStepEditor(
  path: ActionPath,
  actions: AutomationAction[],
  change: (actions: AutomationAction[]) => void,
): StepEditor | undefined {
  const selectedIndex = path.at(-1) as number
  const listPath = path.slice(0, -1)
  const length = findList(actions, listPath)?.length
  if (length === undefined) return
  const changeList = (how: (list: AutomationAction[]) => void) => {
    const next = structuredClone(actions)
    const list = findList(next, listPath)
    if (!list) return
    how(list)
    change(next)
  }
  return {
    selectedIndex,
    length,
    keepLast: !listPath.length,
    kinds: [{ kind: 'step', label: textIn()('Add action') }],
    insert(_, position) {
      changeList(list => list.splice(position, 0, newAction()))
      focusAction([...listPath, position])
    },
    edit: position => focusAction([...listPath, position]),
    move: (position, offset) => changeList(list => list.splice(position + offset, 0, ...list.splice(position, 1))),
    remove: position => changeList(list => list.splice(position, 1)),
  }
}
