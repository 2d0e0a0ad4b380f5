import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import {
  AddConditions,
  ConditionGroupEditor,
  ConditionWords,
} from '#client/automations/shared/conditions/ConditionGroupEditor.tsx'
import { branchConditions, isConditionGroup, toGroup } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction, ConditionGroup } from '#common/automations/model/rule.ts'

interface BranchConditionsProps {
  action: AutomationAction
  onChange: (action: AutomationAction) => void
}

/** By what a branch chooses. One condition reads on in the line, and several stand below it. */
export function BranchConditions({ action, onChange }: BranchConditionsProps) {
  const t = useText()
  const { offered } = useRuleEditing()
  const group = toGroup(branchConditions(action))
  const change = (conditions: ConditionGroup) =>
    onChange({ ...action, params: { ...action.params, condition: undefined, conditions } })
  const [only] = group.conditions
  if (group.operator !== 'NOT' && group.conditions.length === 1 && only && !isConditionGroup(only))
    return (
      <>
        <span className="rule-join">{t('if')}</span>
        <ConditionWords
          condition={only}
          onChange={next => change({ ...group, conditions: [next] })}
          offered={offered}
        />
        <span className="rule-late">
          <AddConditions group={group} onChange={change} offered={offered} />
        </span>
      </>
    )
  return (
    <div className="rule-group">
      <p className="rule-group-title">{t('Branch condition')}</p>
      <ConditionGroupEditor group={group} onChange={change} offered={offered} />
    </div>
  )
}
