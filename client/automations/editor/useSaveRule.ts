import { useState } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { createAutomationRule, updateAutomationRule } from '#client/automations/editor/data.ts'
import { nameFromSentence, nameMapsOf, toRuleFields } from '#client/automations/editor/ruleDraft.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { isCrmEvent } from '#common/automations/catalogue/events.ts'
import { describeAutomationRule } from '#common/automations/sentences/describeAutomationRule.ts'
import type { RecordOf } from '#common/core/records.ts'
import { languages } from '#common/core/text/language.ts'

type Rule = RecordOf<'AutomationRule'>

interface Saving {
  rule: Rule | null | undefined
  editing: RuleEditing
  /** Otherwise only its name has changed, and it stays what somebody has approved. */
  isWritten: boolean
  onSave?: (rule: Rule) => void
  onClose: () => void
}

/** Saves the rule once, however often its answer is lost. Whoever else has changed it since is not overruled unasked. */
export function useSaveRule({ rule, editing, isWritten, onSave, onClose }: Saving) {
  const t = useText()
  const { language } = useLanguage()
  const request = useRequest('AUTOMATION_RULE', rule?.id)
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()

  /** `publish`: what somebody changes in a rule that is at work counts from now on. Otherwise that stays a draft. */
  async function save(how: 'usual' | 'copy' | 'replace' = 'usual', publish?: boolean) {
    if (isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      const fields = toRuleFields(editing.draft, editing.statusOptions)
      const { choices } = editing
      // As in the list of rules, which names a list without its space: there it would be another name.
      const listNameById = Object.fromEntries(choices.lists.map(({ id, name }) => [id, name]))
      const names = { ...nameMapsOf(choices), listNameById }
      const sentenceOf = (of: typeof fields | Rule, spoken = language) =>
        nameFromSentence(describeAutomationRule(of, spoken, names)).trim()
      // What was called by what it did is called by what it does now, in the same language. What is only prepared is not done yet.
      const isPrepared = !!rule?.is_active && isCrmEvent(rule.event) && how !== 'copy' && !publish
      const spoken = rule && !isPrepared && languages.find(each => fields.name === sentenceOf(rule, each))
      const name = spoken ? sentenceOf(fields, spoken) : fields.name || sentenceOf(fields)
      const write = { ...fields, name }
      const saved =
        rule && how !== 'copy'
          ? await request.send(
              updateAutomationRule,
              {
                ...(isWritten || how === 'replace' ? write : { name }),
                rule_id: rule.id,
                ...(publish && { publish }),
                ...(how === 'usual' && { base: rule.record_revision }),
              },
              name,
            )
          : await request.send(createAutomationRule, { ...write, is_active: true }, name)
      // Not everybody who writes rules is told by the server of theirs.
      emitEntityChange('AutomationRule', 'updated', null, saved.id)
      const isNew = !rule || how === 'copy'
      toast({
        title: saved.draft_json ? t('Saved as a draft') : isNew ? t('Automation saved') : t('Automation updated'),
      })
      onSave?.(saved)
      onClose()
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  async function discard() {
    if (!rule || isBusy) return
    setIsBusy(true)
    setProblem(undefined)
    try {
      const saved = await request.send(updateAutomationRule, { rule_id: rule.id, draft_json: null }, rule.name)
      onSave?.(saved)
      onClose()
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  return { discard, request, isBusy, problem, isOutdated: refusalCode(problem) === 'AUTOMATION_RULE_CHANGED', save }
}
