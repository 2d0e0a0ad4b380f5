import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { ServiceContactsPanel } from '#client/usage/ServiceContactsPanel.tsx'
import { WorkspaceSmsPanel } from '#client/usage/WorkspaceSmsPanel.tsx'

/** How the workspace and the service itself reach people outside the application. */
export default function Integrations() {
  const { workspace } = useWorkspaceAccess()
  if (!workspace?.id) return null
  return (
    <>
      <ServiceContactsPanel />
      <WorkspaceSmsPanel key={workspace.id} workspaceId={workspace.id} />
    </>
  )
}
