import { useMemo } from 'react'
import { useAutomationNames } from '#client/automations/overview/useAutomationNames.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'

interface RuleStepsProps {
  workspaceId: string
  actions: AutomationAction[]
}

const anywhere = {
  scope_type: 'WORKSPACE',
  scope_id: null,
  trigger_json: { eventType: '', filtersJson: {} },
  conditions_json: null,
} as const

/** What a rule does, for whoever has it done: each step as a sentence. */
export function RuleSteps({ workspaceId, actions }: RuleStepsProps) {
  const { language } = useLanguage()
  const rules = useMemo(() => [{ ...anywhere, actions_json: actions }], [actions])
  const names = useAutomationNames(workspaceId, rules)
  return (
    <ol className="list-decimal ps-lg">
      {actions.map((action, at) => (
        <li key={at}>{describeAutomationAction(action, language, undefined, names)}</li>
      ))}
    </ol>
  )
}
