import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getSuspendedWorkspaces } from '#client/core/session/suspendedWorkspaces.ts'
import { useText } from '#client/support/copy.ts'
import { SupportDesk } from '#client/support/SupportDesk.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** The person's questions in the open workspace, or the way to the workspace that a link means. */
export default function SupportConversation() {
  const shell = useShellContext()
  const [search] = useSearchParams()
  const wanted = search.get('workspace')
  if (!shell) return null
  const { workspace, workspaces, isNowhere, user } = shell
  if (!workspace && !isNowhere) return <PageLoader variant="rows" />
  if (!workspace || (wanted && workspaces.every(({ id }) => id !== wanted)))
    return <SuspendedSupport key={`${user.id} ${wanted}`} wanted={wanted} />
  if (wanted && wanted !== workspace.id) return <SupportWorkspaceSwitchCard workspaceId={wanted} />
  // Nothing of one account or workspace stays on the screen for the next.
  return <SupportDesk key={`${user.id} ${workspace.id}`} workspaceId={workspace.id} />
}

const readSuspended = () => getSuspendedWorkspaces({})

/** Whoever is shut out with their workspace can still ask about it, and goes on with earlier questions. */
function SuspendedSupport({ wanted }: { wanted: string | null }) {
  const t = useText()
  const { answer, error, isLoading, reload } = useAnswer(readSuspended)
  const workspace = wanted ? answer?.find(({ id }) => id === wanted) : answer?.[0]
  if (workspace) return <SupportDesk workspaceId={workspace.id} />
  if (isLoading) return <PageLoader variant="rows" />
  if (error) return <ErrorNotice error={error} onRetry={reload} />
  return wanted ? (
    <Notice tone="danger">{t('This workspace is unavailable. Check your access and try again.')}</Notice>
  ) : (
    <p className="text-muted">{t('Questions belong to a workspace. Join or create one first.')}</p>
  )
}

/** Somebody follows a link to a question that they have asked elsewhere. */
function SupportWorkspaceSwitchCard({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const shell = useShellContext()
  const [search] = useSearchParams()
  const [isBusy, setIsBusy] = useState(false)

  async function open() {
    setIsBusy(true)
    await shell!.openWorkspace(workspaceId, `Support?${search}`)
    setIsBusy(false)
  }
  return (
    <SettingsPanel icon={RiridaSupport} title={t('Help & Support')}>
      <p>{t('This support link belongs to another workspace.')}</p>
      <Button variant="secondary" className="self-start" busy={isBusy} onClick={() => void open()}>
        {t('Switch workspace and open Support')}
      </Button>
    </SettingsPanel>
  )
}
