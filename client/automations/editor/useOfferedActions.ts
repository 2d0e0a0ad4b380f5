import { type ActionPlace, useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { isFree, stepOf } from '#common/automations/catalogue/actions.ts'
import { eventOf } from '#common/automations/catalogue/events.ts'
import { hasWays } from '#common/automations/model/conditionGroups.ts'

/** So deep a branch can lie in others. */
const DEEPEST_PATH = 17

/** What can be done there: without a task, only what needs none. */
export function useOfferedActions({ path, taskContext }: ActionPlace) {
  const { actionOptions, draft } = useRuleEditing()
  const { allows } = eventOf(draft.trigger.eventType) ?? {}
  return actionOptions.filter(({ value }) => {
    const type = String(value)
    if (allows && !allows[1].includes(type)) return false
    if (hasWays(type) && path.length > DEEPEST_PATH) return false
    return !!taskContext || isFree(type) || stepOf(type)?.task === 'inside'
  })
}
