import { useState } from 'react'
import { useText } from '#client/account/invitation/copy.ts'
import { workspaceInvites } from '#client/account/shared/workspaceInvites.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { presentInboxItem } from '#common/inbox/presentInboxItem.ts'

const waiting = { query: { type: 'SPACE_INVITE', awaits_decision: true }, sort: '-told_at' } as const

/** Somebody in no workspace finds here who has invited them to one. */
export default function WaitingInvitations() {
  const t = useText()
  const { records: invitations } = useRecords('InboxItem', waiting)
  if (!invitations.length) return null
  return (
    <ul aria-label={t('Invitations')} className="mx-auto grid w-full max-w-[560px] gap-md px-lg">
      {invitations.map(item => (
        <Invitation key={item.id} item={item} />
      ))}
    </ul>
  )
}

function Invitation({ item }: { item: RecordOf<'InboxItem'> }) {
  const t = useText()
  const { language } = useLanguage()
  const [isBusy, setIsBusy] = useState(false)
  const { preview } = presentInboxItem(item, language)
  async function join() {
    setIsBusy(true)
    const workspaceId = String(item.metadata?.workspace_id)
    await attempt(
      async () => {
        const { workspace } = await workspaceInvites.acceptOwn({ workspaceId, inviteId: item.group_key! })
        setActiveWorkspaceId(workspace.id, { explicit: true })
      },
      { failed: t('The invitation could not be accepted.') },
    )
    setIsBusy(false)
  }
  return (
    <li className="flex items-center justify-between gap-md">
      <span className="[unicode-bidi:plaintext]">{preview}</span>
      <Button busy={isBusy} onClick={() => void join()}>
        {t('Join')}
      </Button>
    </li>
  )
}
