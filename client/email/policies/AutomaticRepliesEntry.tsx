import { useText } from '#client/email/policies/copy.ts'
import { useOwnHostedMailboxes } from '#client/email/policies/useOwnHostedMailboxes.ts'
import { openHostedResource } from '#client/email/shared/openHostedResource.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Leads to what a hosted mailbox does by itself. Where somebody else owns it, or it lies elsewhere, there is nothing. */
export function AutomaticRepliesEntry({ mailboxId }: { mailboxId: string }) {
  const t = useText()
  const resource = useOwnHostedMailboxes().find(({ connectionId }) => connectionId === mailboxId)
  return (
    resource && (
      <Button variant="secondary" onClick={() => openHostedResource({ id: resource.id, policyTab: 'vacation' })}>
        {t('Automatic replies and forwarding')}
      </Button>
    )
  )
}
