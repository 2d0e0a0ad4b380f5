import { useMemo } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { withActionDefaults } from '#common/automations/model/actionDefaults.ts'
import { branchConditions, flattenActions } from '#common/automations/model/conditionGroups.ts'
import { conditionIssues } from '#common/automations/model/conditionRules.ts'
import { validateAutomationActions } from '#common/automations/model/validateActions.ts'

interface Problem {
  title: string
  message: string
}

/** What the rule still lacks, in the order in which people come to it. */
export function useRuleProblems({ draft, conditionFields, statusOptions }: RuleEditing): Problem[] {
  const t = useText()
  const { language } = useLanguage()
  const { trigger, conditions, actions_json, scope_type, scope_id, run_as_user_email } = draft
  return useMemo(() => {
    const missing = (message: string) => ({ title: t('Something is missing'), message })
    const actions = withActionDefaults(actions_json, statusOptions)
    const groups = [conditions, ...flattenActions(actions).flatMap(action => branchConditions(action) ?? [])]
    return [
      ...(trigger.eventType ? [] : [missing(t('Choose what sets it off.'))]),
      ...(scope_type === 'WORKSPACE' || scope_id ? [] : [missing(t('Choose where it listens.'))]),
      ...conditionIssues(groups, conditionFields, language).map(missing),
      ...validateAutomationActions(actions, trigger.eventType, language).map(({ message }) => ({
        title: t('Finish action setup'),
        message,
      })),
      ...(run_as_user_email.trim() ? [] : [missing(t('Choose as whom it runs.'))]),
    ]
  }, [
    t,
    language,
    trigger,
    conditions,
    actions_json,
    scope_type,
    scope_id,
    run_as_user_email,
    conditionFields,
    statusOptions,
  ])
}
