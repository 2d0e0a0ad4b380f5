import { ProcessDiagram } from '#client/automations/diagram/ProcessDiagram.tsx'
import { focusAction } from '#client/automations/editor/focusAction.ts'
import { nameMapsOf } from '#client/automations/editor/ruleDraft.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ruleHalves } from '#common/automations/sentences/describeAutomationRule.ts'

/** The steps of a rule as a drawing beside its words. Whoever chooses one there finds it in these. */
export function DrawnRule() {
  const { language } = useLanguage()
  const { draft, choices } = useRuleEditing()
  const { trigger, actions_json } = draft
  const names = nameMapsOf(choices)
  const { cause } = ruleHalves(
    { trigger_json: trigger, conditions_json: draft.conditions, actions_json },
    language,
    names,
  )
  return (
    // Its tools stand below the button that closes the editor.
    <div className="flex min-h-0 flex-1 flex-col pt-3xl">
      <ProcessDiagram
        actions={actions_json}
        language={language}
        name={draft.name}
        begin={cause}
        lists={choices.lists}
        names={names}
        onSelectStep={(_, { actionPath }) => actionPath && focusAction(actionPath)}
      />
    </div>
  )
}
