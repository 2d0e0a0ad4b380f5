import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/setup/copy.ts'
import { disconnectMailboxConnection } from '#client/email/setup/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { ShownMailbox } from '#common/email/setup/functions.ts'

export function MailboxDisconnectDialog({ mailbox, onClose }: { mailbox: ShownMailbox; onClose: () => void }) {
  const t = useText()
  const request = useRequest('CONNECTION', mailbox.id)
  const { id: connection_id, revision, address } = mailbox
  const query = { connectionId: connection_id, state: 'QUEUED' } as const
  const { records: waiting } = useRecords('OutgoingEmail', { query, projection: 'row', limit: 1 })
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
      {waiting.length > 0 && (
        <Notice>{t('Emails still wait to be sent from it. They do not go out while it is disconnected.')}</Notice>
      )}
    </FormDialog>
  )
}
