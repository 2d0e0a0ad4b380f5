import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { SettingsPanel } from '#client/account/shared/SettingsPanel.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { useText } from '#client/support/copy.ts'
import { SupportDesk } from '#client/support/SupportDesk.tsx'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** The person's questions in the open workspace, or the way to the workspace that a link means. */
export default function SupportConversation() {
  const t = useText()
  const shell = useShellContext()
  const [search] = useSearchParams()
  const wanted = search.get('workspace')
  if (!shell) return null
  const { workspace, isNowhere, user } = shell
  if (isNowhere) return <p className="text-muted">{t('Questions belong to a workspace. Join or create one first.')}</p>
  if (!workspace) return <PageLoader variant="rows" />
  if (wanted && wanted !== workspace.id) return <SupportWorkspaceSwitchCard workspaceId={wanted} />
  // Nothing of one account or workspace stays on the screen for the next.
  return <SupportDesk key={`${user.id} ${workspace.id}`} workspaceId={workspace.id} />
}

/** Somebody follows a link to a question that they have asked elsewhere. */
function SupportWorkspaceSwitchCard({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const shell = useShellContext()
  const [search] = useSearchParams()
  const [isBusy, setIsBusy] = useState(false)
  const [isClosed, setIsClosed] = useState(false)

  async function open() {
    const isKnown = shell!.workspaces.some(({ id }) => id === workspaceId)
    setIsClosed(!isKnown)
    if (!isKnown) return
    setIsBusy(true)
    await shell!.openWorkspace(workspaceId, `Support?${search}`)
    setIsBusy(false)
  }
  return (
    <SettingsPanel icon={RiridaSupport} title={t('Help & Support')}>
      <p>{t('This support link belongs to another workspace.')}</p>
      {isClosed && (
        <Notice tone="danger">{t('This workspace is unavailable. Check your access and try again.')}</Notice>
      )}
      <Button variant="secondary" className="self-start" busy={isBusy} onClick={() => void open()}>
        {t('Switch workspace and open Support')}
      </Button>
    </SettingsPanel>
  )
}
