import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/setup/copy.ts'
import { disconnectMailboxConnection } from '#client/email/setup/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { ShownMailbox } from '#common/email/setup/functions.ts'

export function MailboxDisconnectDialog({ mailbox, onClose }: { mailbox: ShownMailbox; onClose: () => void }) {
  const t = useText()
  const request = useRequest('CONNECTION', mailbox.id)
  const { id: connection_id, revision, address } = mailbox
  return (
    <FormDialog
      title={t('Disconnect mailbox')}
      description={t(
        'Stored credentials are removed. Existing original messages and grants remain. Reconnection needs new credentials.',
      )}
      saveLabel={t('Disconnect')}
      tone="danger"
      request={request}
      save={() => request.send(disconnectMailboxConnection, { connection_id, revision }, address)}
      onClose={onClose}
      closeLabel={t('Keep connection')}
    >
      <p dir="ltr" className="text-start">
        <strong>{address}</strong>
      </p>
    </FormDialog>
  )
}
