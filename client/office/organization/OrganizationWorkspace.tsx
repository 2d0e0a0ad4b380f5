import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Governance } from '#client/office/organization/Governance.tsx'
import { NumberingSeriesList } from '#client/office/organization/NumberingSeriesList.tsx'
import { OrganizationChart } from '#client/office/organization/OrganizationChart.tsx'
import { OrganizationHistory } from '#client/office/organization/OrganizationHistory.tsx'
import { Register } from '#client/office/organization/Register.tsx'
import { type Organization, useOrganization } from '#client/office/organization/useOrganization.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

const tabs: Record<string, (props: { organization: Organization }) => React.ReactNode> = {
  chart: OrganizationChart,
  numbering: NumberingSeriesList,
  registry: Register,
  history: OrganizationHistory,
  settings: Governance,
}

/** The organization of the workspace, on one of five tabs of the office. */
export default function OrganizationWorkspace({ tab }: { tab: string }) {
  const { workspace } = useWorkspaceAccess()
  return workspace?.id && <Loaded key={workspace.id} workspaceId={workspace.id} tab={tab} />
}

function Loaded({ workspaceId, tab }: { workspaceId: string; tab: string }) {
  const { organization, error, reload } = useOrganization(workspaceId)
  const Tab = tabs[tab] ?? OrganizationChart
  return (
    <>
      {!!error && (
        <Notice tone="danger" onRetry={reload}>
          {localizeUiError(error)}
        </Notice>
      )}
      {organization ? <Tab organization={organization} /> : !error && <PageLoader kind="organization" compact />}
    </>
  )
}
