/*
 * Combines the switch, the overflow menu and the edit button for one rule. Switching and editing
 * come straight from `useRuleActions`, while running and reviewing first pass through
 * `useRuleQuestions`.
 */
import { useText } from '#client/automations/overview/copy.ts'
import { RuleMenu } from '#client/automations/overview/RuleMenu.tsx'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import { useRuleQuestions } from '#client/automations/overview/useRuleQuestions.tsx'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** What can be done with a rule whose runs are open. */
export function RuleActions({ rule }: { rule: AutomationRuleItem }) {
  const t = useText()
  const { edit, toggle, toggleLabel } = useRuleActions()
  // `start` and `review` are handed to the menu, but what they ask appears through `questions`.
  // That element has to stay rendered here, outside the menu, or choosing those entries would show
  // nothing.
  const { review, start, questions } = useRuleQuestions(rule)
  return (
    <>
      <RiridaIconButton label={toggleLabel(rule)} onClick={() => void toggle(rule)}>
        {rule.is_active ? <RiridaPause size={16} /> : <RiridaPlay size={16} />}
      </RiridaIconButton>
      <RuleMenu rule={rule} onRun={start} onReview={review} />
      <Button variant="secondary" onClick={() => edit(rule)}>
        {t('Edit')}
      </Button>
      {questions}
    </>
  )
}
