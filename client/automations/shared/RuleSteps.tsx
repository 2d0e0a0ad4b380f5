import { Fragment, type ReactNode, useMemo } from 'react'
import { useAutomationNames } from '#client/automations/overview/useAutomationNames.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { parametersOf, stepOf } from '#common/automations/catalogue/actions.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'
import { sayWords } from '#common/core/text/words.ts'

interface RuleStepsProps {
  workspaceId: string
  actions: AutomationAction[]
  /** What else is known of a step, such as whom it reaches. */
  about?: (action: AutomationAction) => ReactNode
}

const anywhere = {
  scope_type: 'WORKSPACE',
  scope_id: null,
  trigger_json: { eventType: '', filtersJson: {} },
  conditions_json: null,
} as const

/** What a step says to people and how it is meant, as far as its sentence leaves that out. */
function StepWords({ action: { type, params }, sentence }: { action: AutomationAction; sentence: string }) {
  const { language } = useLanguage()
  return parametersOf(type).map(([name, { kind, choices, isExtra }]) => {
    const value = params[name] ?? stepOf(type)?.default?.[name]
    if (typeof value !== 'string' || !value.trim()) return
    if (kind === 'choice' && isExtra && choices?.[value])
      return (
        <p key={name} className="type-caption text-muted">
          {sayWords(choices[value], language)}
        </p>
      )
    return (
      kind === 'text' &&
      !sentence.includes(value) && (
        <p key={name} dir="auto" className="whitespace-pre-line text-muted">
          {value}
        </p>
      )
    )
  })
}

/** What a rule does, for whoever has it done: each step as a sentence, and below it all that people will read of it. */
export function RuleSteps({ workspaceId, actions, about }: RuleStepsProps) {
  const { language } = useLanguage()
  const rules = useMemo(() => [{ ...anywhere, actions_json: actions }], [actions])
  const names = useAutomationNames(workspaceId, rules)
  return (
    <ol className="list-decimal ps-lg">
      {actions.map((action, at) => {
        const sentence = describeAutomationAction(action, language, undefined, names)
        return (
          <li key={at}>
            {sentence}
            {flattenActions([action]).map((each, nr) => (
              <Fragment key={nr}>
                <StepWords action={each} sentence={sentence} />
                {about?.(each)}
              </Fragment>
            ))}
          </li>
        )
      })}
    </ol>
  )
}
