import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { requireDone } from '#client/email/actions/data.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import { useText } from '#client/email/copies/copy.ts'
import { copySentMail } from '#client/email/copies/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { takesMail } from '#common/email/actions/folderActions.ts'

interface SentCopyReviewProps {
  outgoingId: string
  onClose: () => void
}

/** Asks into which folder of the mail server a copy of a sent mail goes. Most servers keep one for that. */
export default function SentCopyReview({ outgoingId, onClose }: SentCopyReviewProps) {
  const t = useText()
  const { language } = useLanguage()
  const { record: email } = useRecord('OutgoingEmail', outgoingId)
  const connectionId = email?.connectionId
  const request = useRequest('MAILBOX_OPERATION', connectionId)
  const { records } = useRecords(
    'MailFolder',
    connectionId ? { query: { connectionId }, sort: 'path', limit: 1000 } : null,
  )
  const [chosen, setChosen] = useState<string>()
  const offered = records.filter(folder => takesMail(folder) && !email?.copyFolderIds?.includes(folder.id))
  const folder = offered.find(({ id, specialUse }) => (chosen ? id === chosen : specialUse === 'SENT'))

  async function save() {
    const asked = { outgoing_id: outgoingId, folder_id: folder!.id }
    requireDone(await request.send(copySentMail, asked, email!.subject))
    toast({ title: t('Copied to {0}', nameOfFolder(folder!, language)) })
  }
  return (
    <FormDialog
      title={t('Copy original to server folder')}
      description={t(
        'The exact message that was sent is kept there, also for other mail programs. It is not sent again.',
      )}
      saveLabel={t('Copy')}
      canSave={!!folder}
      request={request}
      save={save}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Exact observed destination')}
        placeholder={t('Choose observed server folder')}
        value={folder?.id ?? ''}
        onChange={setChosen}
        options={offered.map(({ id, path }) => [id, path] as const)}
      />
    </FormDialog>
  )
}
