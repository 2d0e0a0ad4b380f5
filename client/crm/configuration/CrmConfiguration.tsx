import { useText } from '#client/crm/configuration/copy.ts'
import { Pipelines, Queues } from '#client/crm/configuration/Workflows.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** All that records of the CRM refer to, also what is archived. */
export default function CrmConfiguration() {
  const t = useText()
  return (
    <AppPage>
      <CrmPageHeader title={t('Configuration')} />
      <div className="settings-area">
        <Pipelines isWhole />
        <Queues isWhole />
      </div>
    </AppPage>
  )
}
