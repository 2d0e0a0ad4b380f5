import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { AutomaticRepliesEntry } from '#client/email/policies/AutomaticRepliesEntry.tsx'
import { useText } from '#client/email/policies/copy.ts'
import type { PolicyTab } from '#client/email/policies/PolicyEditors.tsx'
import { useOwnHostedMailboxes } from '#client/email/policies/useOwnHostedMailboxes.ts'
import { openHostedResource } from '#client/email/shared/openHostedResource.ts'
import { RiridaPlane } from '#client/ui/icons/RiridaPlane.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** The hosted mailboxes of somebody, each with what it does by itself. Notices about these lead here. */
export function MailboxRules() {
  const t = useText()
  const mailboxes = useOwnHostedMailboxes()
  const [query, setQuery] = useSearchParams()
  const [mailbox, tab] = [query.get('mailbox'), query.get('rules')]
  const asked = mailboxes.find(({ connectionId }) => connectionId === mailbox)?.id
  useEffect(() => {
    if (!asked || !tab) return
    openHostedResource({ id: asked, policyTab: tab as PolicyTab })
    setQuery(
      query => {
        query.delete('mailbox')
        query.delete('rules')
        return query
      },
      { replace: true },
    )
  }, [asked, tab, setQuery])
  if (!mailboxes.length) return null
  return (
    <SettingsPanel
      icon={RiridaPlane}
      title={t('Mailbox rules')}
      description={t('What your mailboxes do by themselves while you are away.')}
    >
      <ul className="grid gap-lg">
        {mailboxes.map(({ id, address, connectionId }) => (
          <li key={id} className="flex flex-wrap items-center justify-between gap-sm">
            <bdi dir="ltr">{address}</bdi>
            <AutomaticRepliesEntry mailboxId={connectionId!} />
          </li>
        ))}
      </ul>
    </SettingsPanel>
  )
}
