import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import {
  approveAutomationRule,
  deleteAutomationRule,
  duplicateAutomationRules,
  rejectAutomationRule,
  runAutomationNow,
  switchAutomationRules,
} from '#client/automations/overview/data.ts'
import { useRuleSwitch } from '#client/automations/overview/useRuleSwitch.ts'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { ToastOptions } from '#client/ui/feedback/toast.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { endsWhenOff } from '#common/automations/catalogue/events.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import { isCopiedOff } from '#common/automations/model/isCopiedOff.ts'
import { actionsNeedTask } from '#common/automations/model/taskContext.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { asksTask } from '#common/tasks/rules/facts.ts'

/** Somebody who starts this rule by hand has to say for which task. */
export const runsOnTask = ({ event, conditions_json, actions_json }: AutomationRuleItem) =>
  triggerTaskContext(event)?.kind === 'trigger' ||
  (event === 'manual.requested' && (flattenConditions(conditions_json).some(asksTask) || actionsNeedTask(actions_json)))

/** What can be done with a rule, wherever it stands. */
export function useRuleActions() {
  const t = useText()
  const { confirm } = useAppDialogs()
  const { workspaceId, governance, reload } = useAutomationsPage()
  const { switchLabel, confirmSwitch } = useRuleSwitch()

  async function act(work: () => Promise<unknown>, done: string | ToastOptions, failed: string) {
    const hasWorked = await attempt(work, { done, failed })
    if (hasWorked) reload()
    return hasWorked
  }

  return {
    edit: (rule: AutomationRuleItem) =>
      openRuleEditor({ workspaceId, initialRule: rule, governance, onSave: () => reload() }),
    toggleLabel: (rule: AutomationRuleItem) => switchLabel([rule], !rule.is_active),
    toggle: async (rule: AutomationRuleItem) => {
      const { id, is_active, event } = rule
      if (!(await confirmSwitch([rule], !is_active))) return
      const isEnding = endsWhenOff(event)
      const paused = isEnding ? t('Automation disabled') : t('Automation paused')
      const resumed = isEnding ? t('Automation enabled') : t('Automation resumed')
      await act(
        () => switchAutomationRules({ rule_ids: [id], is_active: !is_active }),
        is_active ? paused : resumed,
        t('Could not update automation'),
      )
    },
    duplicate: (rule: AutomationRuleItem) =>
      act(
        () => duplicateAutomationRules({ rule_ids: [rule.id] }),
        {
          title: t('Automation duplicated'),
          description: isCopiedOff(rule)
            ? t('Copies that write to customers are off until you switch them on, so that nobody gets anything twice.')
            : undefined,
        },
        t('Could not duplicate automation'),
      ),
    run: ({ id }: AutomationRuleItem, task_id?: string) =>
      act(
        () => runAutomationNow({ rule_id: id, task_id }),
        {
          title: t('Automation run started'),
          description: t('A manual execution has been recorded for this rule.'),
        },
        t('Could not run automation'),
      ),
    decide: ({ id, record_revision }: AutomationRuleItem, isApproved: boolean) =>
      act(
        () => (isApproved ? approveAutomationRule : rejectAutomationRule)({ rule_id: id, base: record_revision }),
        isApproved ? t('Automation approved') : t('Automation rejected'),
        t('Could not update approval'),
      ),
    remove: async ({ id, name }: AutomationRuleItem) => {
      const isSure = await confirm({
        tone: 'danger',
        title: t('Delete automation'),
        emphasis: name,
        description: t('It stops at once, and what still waits in it is cancelled.'),
        confirmLabel: t('Delete'),
        cancelLabel: t('Cancel'),
      })
      if (isSure)
        await act(
          () => deleteAutomationRule({ rule_id: id }),
          t('Automation deleted'),
          t('Could not delete automation'),
        )
    },
  }
}
