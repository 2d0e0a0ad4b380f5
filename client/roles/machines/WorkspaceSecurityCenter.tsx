import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { ApiKeys } from '#client/roles/machines/ApiKeys.tsx'
import { useText } from '#client/roles/machines/copy.ts'
import { DirectoryToken } from '#client/roles/machines/DirectoryToken.tsx'
import { IdentityProviderForm } from '#client/roles/machines/IdentityProviderForm.tsx'
import { useMachines } from '#client/roles/machines/useMachines.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'

/** How programs reach the workspace, and where its people show who they are. */
export default function WorkspaceSecurityCenter() {
  const { workspace, accountId } = useWorkspaceAccess()
  // No token is left on the screen for another person or in another workspace.
  return workspace?.id ? <Center key={`${accountId}:${workspace.id}`} workspaceId={workspace.id} /> : null
}

function Center({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const machines = useMachines(workspaceId)
  const { isLoading, loadError, load, problem, provider } = machines
  return (
    <SectionState label={t('Workspace API')} isLoading={isLoading} error={loadError} onRetry={() => void load()}>
      {problem && (
        <Notice
          tone="danger"
          className="mb-xl"
          action={
            <Button variant="outline" onClick={() => void load()}>
              {t('Refresh')}
            </Button>
          }
        >
          {problem}
        </Notice>
      )}
      <ApiKeys workspaceId={workspaceId} machines={machines} />
      <DirectoryToken workspaceId={workspaceId} machines={machines} />
      <IdentityProviderForm key={`${provider?.issuer} ${provider?.client_id}`} machines={machines} />
    </SectionState>
  )
}
