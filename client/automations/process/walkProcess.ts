import { branchActions, branchConditions, isConditionGroup } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { isDecisionMet, processDecisionFromConditions } from '#common/automations/process/processDecision.ts'

/** How far a process that somebody tries has got: until a person has to do something, or to its end. */
export interface ProcessWalk {
  /** The approval or form for which it waits. */
  waiting?: AutomationAction
  rest: AutomationAction[]
  /** The tasks that it would have made on the way. */
  tasks: AutomationAction[]
  end?: 'completed' | 'undecided' | 'unknown'
}

/** Goes on with the steps that are left. `hasForm`: whether the form of a step can be filled in here. */
export function walkProcess(
  actions: readonly AutomationAction[],
  amount: number | null,
  hasForm: (formId: unknown) => boolean,
): ProcessWalk {
  const rest = [...actions]
  const tasks: AutomationAction[] = []
  while (rest.length) {
    const action = rest.shift()!
    const { type, params } = action
    if (type === 'branch') {
      const group = branchConditions(action)
      const decision = isConditionGroup(group) ? processDecisionFromConditions(group) : null
      if (!decision || decision.threshold === null || amount === null) return { rest, tasks, end: 'undecided' }
      rest.unshift(...branchActions(action, isDecisionMet(decision, amount) ? 'then' : 'otherwise'))
    } else if (type === 'request_approval') return { waiting: action, rest, tasks }
    else if (type === 'request_form_response' && params.waitForResponse && hasForm(params.formId))
      return { waiting: action, rest, tasks }
    else if (type === 'create_task') tasks.push(action)
    else return { rest, tasks, end: 'unknown' }
  }
  return { rest, tasks, end: 'completed' }
}
