import { useCallback } from 'react'
import { EventRules } from '#client/automations/shared/EventRules.tsx'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useText } from '#client/crm/automations/copy.ts'
import { ExternalEventConnections } from '#client/crm/followups/shared/ExternalEventConnections.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { canOpenTaskAutomation } from '#common/access/workspaceAccess.ts'
import { isCrmEvent } from '#common/automations/catalogue/events.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** The rules on what happens with customers. */
export default function CrmWorkflows() {
  const t = useText()
  const workspaceId = useActiveWorkspaceId()
  // Where somebody has no page for all automations, what they write here stands here.
  const isOnlyPage = !canOpenTaskAutomation(useWorkspaceAccess())
  const isWorkflow = useCallback(
    ({ event, process_form_id }: AutomationRuleItem) => isCrmEvent(event) || (isOnlyPage && !process_form_id),
    [isOnlyPage],
  )
  const write = () =>
    openRuleEditor({
      workspaceId,
      start: {
        trigger_json: { eventType: 'crm.deal.stage_changed', filtersJson: {} },
        actions_json: [{ type: 'create_task', params: {} }],
      },
    })
  const button = (
    <Button onClick={() => write()}>
      <RiridaPlus size={16} />
      {t('New workflow')}
    </Button>
  )
  return (
    <AppPage>
      <CrmPageHeader title={t('Workflows')} actions={button} />
      <EventRules
        workspaceId={workspaceId}
        isShown={isWorkflow}
        empty={
          <AppEmptyState
            title={t('No CRM workflows yet.')}
            description={t('Sales and support follow-ups in Ririda Tasks and Automation.')}
          />
        }
      />
      <ExternalEventConnections />
    </AppPage>
  )
}
