import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/email/actions/copy.ts'
import { operateRemoteFolder, requireDone } from '#client/email/actions/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface FolderNameDialogProps {
  connectionId: string
  folder?: RecordOf<'MailFolder'>
  onClose: () => void
}

/** Names a new folder of the mail server, or one that is there. */
export default function FolderNameDialog({ connectionId, folder, onClose }: FolderNameDialogProps) {
  const t = useText()
  const request = useRequest('MAILBOX_OPERATION', connectionId)
  const [typed, setTyped] = useState(folder?.name ?? '')
  const name = typed.trim()
  const asked = { connection_id: connectionId, folder_id: folder?.id, name }
  return (
    <FormDialog
      title={folder ? t('Rename folder') : t('New folder')}
      description={t('It changes for everyone sharing the mailbox.')}
      saveLabel={folder ? t('Rename') : t('Create folder')}
      canSave={!!name && name !== folder?.name}
      request={request}
      save={() => request.send(operateRemoteFolder, asked, name).then(requireDone)}
      onClose={onClose}
    >
      <FormField label={t('Name')}>
        <Input maxLength={100} dir="auto" value={typed} onChange={event => setTyped(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
