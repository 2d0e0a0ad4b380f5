/*
 * Gathers the actions for one rule in a menu and shows those that fit its state and the user's
 * rights. Most entries call `useRuleActions` or open a view of their own with the rule. Running
 * and reviewing are left to the parent through callbacks. Entries for managers stand in a section
 * of their own, and deleting comes last, set apart by a separator.
 */
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { openOwnershipTransfer } from '#client/automations/overview/openOwnershipTransfer.ts'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import { openScenarios } from '#client/automations/scenarios/openScenarios.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { isCrmEvent } from '#common/automations/catalogue/events.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/**
 * `onRun` and `onReview` report that the entry was picked and do nothing else here; any further
 * question is for the parent to show.
 */
interface RuleMenuProps {
  rule: AutomationRuleItem
  onRun: () => void
  onReview: () => void
}

/** All that can be done with a rule. */
export function RuleMenu({ rule, onRun, onReview }: RuleMenuProps) {
  const t = useText()
  // `choose` can be missing, and then selecting is not offered. Where it is there, it is called
  // with a set of just this rule, which starts the selection from it. `reload` is handed to the
  // ownership transfer, to be called when that is done.
  const { workspaceId, names, governance, openRuns, choose, reload } = useAutomationsPage()
  const { edit, toggle, toggleLabel, duplicate, decide, remove } = useRuleActions()
  // Decides two things. Running by hand needs an approved rule that is also active and whose event
  // is not a CRM event. For managers, an approved rule offers withdrawal, and a rule in any other
  // state offers the review.
  const isApproved = rule.approval_status === 'APPROVED'
  // Covers review, withdrawal and transfer of ownership. Withdrawing is `decide` with false, the
  // same call that rejects a pending rule in the review dialog.
  const mayManage = governance.canManageWorkspaceRules
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={() => edit(rule)}>{t('Edit')}</DropdownMenuItem>
        <DropdownMenuItem onSelect={() => openRuns(rule)}>{t('Run history')}</DropdownMenuItem>
        <DropdownMenuItem onSelect={() => openScenarios({ rule, workspaceId, names })}>{t('Test')}</DropdownMenuItem>
        {isApproved && rule.is_active && !isCrmEvent(rule.event) && (
          <DropdownMenuItem onSelect={onRun}>{t('Run now')}</DropdownMenuItem>
        )}
        <DropdownMenuItem onSelect={() => void toggle(rule)}>{toggleLabel(rule)}</DropdownMenuItem>
        <DropdownMenuItem onSelect={() => void duplicate(rule)}>{t('Duplicate')}</DropdownMenuItem>
        {choose && <DropdownMenuItem onSelect={() => choose(new Set([rule.id]))}>{t('Select')}</DropdownMenuItem>}
        {mayManage && (
          <>
            <DropdownMenuSeparator />
            {isApproved ? (
              <DropdownMenuItem onSelect={() => void decide(rule, false)}>{t('Withdraw approval')}</DropdownMenuItem>
            ) : (
              <DropdownMenuItem onSelect={onReview}>{t('Review')}</DropdownMenuItem>
            )}
            <DropdownMenuItem onSelect={() => openOwnershipTransfer({ rule, onDone: reload })}>
              {t('Transfer ownership')}
            </DropdownMenuItem>
          </>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem tone="danger" onSelect={() => void remove(rule)}>
          {t('Delete')}
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
