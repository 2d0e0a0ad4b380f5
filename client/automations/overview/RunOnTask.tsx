import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { useText } from '#client/automations/overview/copy.ts'
import { useRuleActions } from '#client/automations/overview/useRuleActions.ts'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** Asks on which task a rule is to run now. */
export function RunOnTask({ rule, onClose }: { rule: AutomationRuleItem; onClose: () => void }) {
  const t = useText()
  const { workspaceId } = useAutomationsPage()
  const { run } = useRuleActions()
  const { scope_type, scope_id } = rule
  return (
    <DestinationPicker
      open
      onOpenChange={isOpen => !isOpen && onClose()}
      workspaceId={workspaceId}
      mode="task"
      scopeSpaceId={scope_type === 'SPACE' ? (scope_id ?? undefined) : undefined}
      scopeListId={scope_type === 'LIST' ? (scope_id ?? undefined) : undefined}
      title={t('Run now')}
      description={t('Choose the task on which it runs. What it does is real.')}
      confirmLabel={t('Run now')}
      locationLabel={t('Task')}
      onConfirm={({ taskId }) => {
        onClose()
        if (taskId) void run(rule, taskId)
      }}
    />
  )
}
