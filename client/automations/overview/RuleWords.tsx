import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { ruleSentence } from '#client/automations/overview/ruleSentence.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** A rule as a sentence: what it waits for is quiet, and what it does is in ink. */
export function RuleWords({ rule }: { rule: AutomationRuleItem }) {
  const { language } = useLanguage()
  const { names } = useAutomationsPage()
  const { cause, effect } = ruleSentence(rule, language, names)
  return (
    <>
      <span className="text-muted">{cause}: </span>
      {effect}.
    </>
  )
}
