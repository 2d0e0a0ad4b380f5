import { useText } from '#client/automations/editor/copy.ts'
import { useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { UnknownVariables } from '#client/automations/shared/UnknownVariables.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { AI_ANSWER_VARIABLE, variablesAfter } from '#common/automations/catalogue/variables.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import { sayWords } from '#common/core/text/words.ts'
import { toldFields } from '#common/crm/automations/toldFields.ts'

/** Where somebody writes, it goes there. Otherwise it is copied. */
function insert(variable: string) {
  const field = document.activeElement
  const isText = field instanceof HTMLTextAreaElement || (field instanceof HTMLInputElement && field.type === 'text')
  // As if it was typed: it can be undone, and the editor hears of it.
  return isText && document.execCommand('insertText', false, variable)
}

/** What texts of steps can name. Its value is filled in when the rule runs. */
export function AutomationVariables() {
  const t = useText()
  const { language } = useLanguage()
  const { draft, choices } = useRuleEditing()
  const asksModel = flattenActions(draft.actions_json).some(({ type }) => type === 'run_ai')
  async function use(variable: string) {
    if (insert(variable)) return
    await navigator.clipboard.writeText(variable)
    toast({ title: t('Copied') })
  }
  return (
    <>
      <UnknownVariables event={draft.trigger.eventType} actions={draft.actions_json} />
      {toldFields(draft.actions_json, choices.roles).map(({ title, roles }) => (
        <Notice key={title[0]} tone="warning">
          {t(
            'Everybody who reads this text also reads “{0}”, which these roles do not see: {1}',
            sayWords(title, language),
            roles.join(', '),
          )}
        </Notice>
      ))}
      <details className="rule-variables">
        <summary>{t('Variables')}</summary>
        <div className="rule-words">
          {[...variablesAfter(draft.trigger.eventType), ...(asksModel ? [AI_ANSWER_VARIABLE] : [])].map(variable => (
            <button
              key={variable}
              type="button"
              dir="ltr"
              className="automation-fact"
              onMouseDown={event => event.preventDefault()} // the focus stays in the text
              onClick={() => void use(variable).catch(() => {})}
            >
              {variable}
            </button>
          ))}
        </div>
      </details>
    </>
  )
}
