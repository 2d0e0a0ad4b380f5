import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { MailboxPage } from '#client/email/mailbox/MailboxPage.tsx'
import { CrmWorkspaceLink } from '#client/shell/shared/CrmWorkspaceLink.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** Mail, unless the address is about another workspace than the open one. */
export default function WorkspaceEmail() {
  const t = useText()
  const { workspace, loading, accountId } = useWorkspaceAccess()
  const [query] = useSearchParams()
  const asked = query.get('workspace')
  if (loading || !workspace?.id || !accountId) return <PageLoader page kind="email" label={t('Loading workspace…')} />
  if (asked && asked !== workspace.id)
    return <CrmWorkspaceLink workspaceId={asked} target={`/WorkspaceEmail?${query}`} application="EMAIL" />
  // Nothing of one workspace is left for another.
  return <MailboxPage key={`${accountId} ${workspace.id}`} workspaceId={workspace.id} />
}
