import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { Governance } from '#client/office/organization/Governance.tsx'
import { NumberingSeriesList } from '#client/office/organization/NumberingSeriesList.tsx'
import { OrganizationChart } from '#client/office/organization/OrganizationChart.tsx'
import { OrganizationHistory } from '#client/office/organization/OrganizationHistory.tsx'
import { Register } from '#client/office/organization/Register.tsx'
import { type Organization, useOrganization } from '#client/office/organization/useOrganization.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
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
      <ErrorNotice error={error} onRetry={reload} />
      {organization ? <Tab organization={organization} /> : !error && <PageLoader kind="organization" compact />}
    </>
  )
}
