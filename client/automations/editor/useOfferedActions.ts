import { type ActionPlace, useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { isFree, stepOf } from '#common/automations/catalogue/actions.ts'

/** So deep a branch can lie in others. */
const DEEPEST_PATH = 17

/** What can be done there: without a task, only what needs none. */
export function useOfferedActions({ path, taskContext }: ActionPlace) {
  const { actionOptions } = useRuleEditing()
  return actionOptions.filter(({ value }) => {
    const type = String(value)
    if (type === 'branch' && path.length > DEEPEST_PATH) return false
    return !!taskContext || isFree(type) || stepOf(type)?.task === 'inside'
  })
}
