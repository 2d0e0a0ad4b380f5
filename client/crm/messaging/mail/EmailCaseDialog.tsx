import { useState } from 'react'
import { useText } from '#client/crm/messaging/mail/copy.ts'
import { connectEmail } from '#client/crm/messaging/mail/data.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'

interface EmailCaseDialogProps {
  source_id: string
  /** Where it belongs already. */
  known: readonly string[]
  onClose: () => void
}

/** Asks to which record a mail belongs. */
export function EmailCaseDialog({ source_id, known, onClose }: EmailCaseDialogProps) {
  const t = useText()
  const [record_id, setRecordId] = useState('')
  return (
    <FormDialog
      title={t('Connect existing case')}
      description={t(
        'This email and its whole conversation then also stand at the record, for those who may read this mailbox.',
      )}
      saveLabel={t('Connect record')}
      canSave={!!record_id && !known.includes(record_id)}
      save={() => connectEmail({ record_id, source_id, linked: true })}
      onClose={onClose}
    >
      <CrmRecordPicker kinds={['TICKET', 'DEAL', 'LEAD', 'QUOTE']} value={record_id} onChange={setRecordId} />
    </FormDialog>
  )
}
