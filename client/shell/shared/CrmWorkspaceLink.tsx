import { useState } from 'react'
import { useText } from '#client/shell/shared/workspaceLinkCopy.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { sanitizeCrmLink, sanitizeWorkspaceEmailLink } from '#client/ui/text/inAppLinks.ts'

const words = {
  CRM: [
    'CRM',
    'Open customer work in its workspace',
    'This link belongs to another workspace. Switch workspace to check your current access to the record.',
    'Switch workspace and open record',
  ],
  EMAIL: [
    'Email',
    'Open email in its workspace',
    'This link belongs to another workspace. Switch workspace to check your current email and domain-administration access.',
    'Switch workspace and open email',
  ],
} as const

interface CrmWorkspaceLinkProps {
  workspaceId: string
  /** The address that somebody has followed, with all that it says. */
  target: string
  application?: 'CRM' | 'EMAIL'
}

/** Instead of a page whose address belongs to another workspace: nobody changes that by following a link. */
export function CrmWorkspaceLink({ workspaceId, target, application = 'CRM' }: CrmWorkspaceLinkProps) {
  const t = useText()
  const shell = useShellContext()
  const [state, setState] = useState<'asking' | 'switching' | 'refused'>('asking')
  const [app, title, explanation, action] = words[application]
  const address =
    workspaceId.length <= 191 &&
    (application === 'EMAIL'
      ? sanitizeWorkspaceEmailLink(target, workspaceId)
      : sanitizeCrmLink(target, workspaceId, shell?.user.access_settings.staffWorkspaceId))

  async function open() {
    if (!address || !shell) return
    setState('switching')
    const isKnown = shell.workspaces.some(({ id }) => id === workspaceId)
    const isOpen = await shell.openWorkspace(workspaceId, address)
    setState(isOpen || isKnown ? 'asking' : 'refused') // of one that is known, the frame has said what is wrong
  }

  return (
    <AppPage size="narrow">
      <AppPageHeader eyebrow={t(app)} title={t(title)} description={t(explanation)} />
      {address ? (
        <Button className="self-start" disabled={state === 'switching'} onClick={() => void open()}>
          {state === 'switching' ? t('Switching workspace…') : t(action)}
        </Button>
      ) : (
        <Notice tone="danger">{t('This link is incomplete or invalid.')}</Notice>
      )}
      {state === 'refused' && (
        <Notice tone="danger">{t('This workspace is unavailable to you, or the connection failed. Try again.')}</Notice>
      )}
    </AppPage>
  )
}
