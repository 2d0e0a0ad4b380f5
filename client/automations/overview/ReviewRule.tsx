/*
 * Puts a rule before the person who decides on it: who edited it last, as whom it would run, what
 * it says in words and where it applies. Approving and rejecting both go through `decide` from
 * `useRuleActions`, and changing it leads to the editor instead. The dialog is open for as long as
 * it is mounted, so the parent has to remove it when `onClose` is called.
 */
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { RuleWords } from '#client/automations/overview/RuleWords.tsx'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { describeRuleScope } from '#common/automations/sentences/describeAutomationRule.ts'
import { personIn } from '#common/automations/sentences/nameMaps.ts'

/** Shows what somebody has written, for whoever may let it run. */
export function ReviewRule({ rule, onClose }: { rule: AutomationRuleItem; onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const { names } = useAutomationsPage()
  const { decide, edit } = useRuleActions()
  // Closes the dialog only if `decide` reports success; otherwise it stays open with the rule
  // still in view, and the decision can be made again. Rejecting is offered just for a pending
  // rule, while approving has no such condition.
  async function answer(isApproved: boolean) {
    if (await decide(rule, isApproved)) onClose()
  }
  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{rule.name}</DialogTitle>
          <DialogDescription>
            {t(
              'Written by {0}. It would run as {1}, with their rights.',
              personIn(names, rule.last_edited_by),
              personIn(names, rule.run_as_user_email),
            )}
          </DialogDescription>
        </DialogHeader>
        <p className="type-reading">
          <RuleWords rule={rule} />
        </p>
        <p className="text-muted">{describeRuleScope(rule, names, language)}</p>
        <DialogFooter>
          <Button
            variant="ghost"
            onClick={() => {
              // The dialog goes first, so that it does not remain open over the editor.
              onClose()
              edit(rule)
            }}
          >
            {t('Change')}
          </Button>
          {rule.approval_status === 'PENDING' && (
            <Button variant="secondary" onClick={() => void answer(false)}>
              {t('Reject')}
            </Button>
          )}
          <Button onClick={() => void answer(true)}>{t('Approve')}</Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
