import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { Pipelines, Queues } from '#client/crm/configuration/Workflows.tsx'
import { ExternalEventConnections } from '#client/crm/followups/shared/ExternalEventConnections.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** All that records of the CRM refer to, also what is archived. */
export default function CrmConfiguration() {
  const t = useText()
  const mayConnect = useWorkspaceAccess().may('automations.manage')
  return (
    <AppPage>
      <CrmPageHeader title={t('Configuration')} />
      <div className="settings-area">
        <Pipelines isWhole />
        <Queues isWhole />
      </div>
      {mayConnect && <ExternalEventConnections />}
    </AppPage>
  )
}
