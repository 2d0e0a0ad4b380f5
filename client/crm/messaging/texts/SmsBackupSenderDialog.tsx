import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/messaging/texts/copy.ts'
import { chooseBackupLine } from '#client/crm/messaging/texts/data.ts'
import { useSenderLines } from '#client/crm/messaging/texts/useSenderLines.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { canReach, SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

interface SmsBackupSenderDialogProps {
  message: RecordOf<'CrmMessage'>
  onClose: () => void
}

/** Another line for a text that has not left: at once, or only if it turns out that it does not. */
export default function SmsBackupSenderDialog({ message, onClose }: SmsBackupSenderDialogProps) {
  const t = useText()
  const { id: message_id, record_revision: revision, state, body, is_spoken, backup, purpose } = message
  const { record: conversation } = useRecord('CrmConversation', message.conversation_id)
  const own = message.from ?? conversation
  const isQueued = state === 'QUEUED'
  /** Nothing is wrong with its own line. */
  const isLate = !isQueued && message.problem === 'OUTDATED'
  const { lines: all, isLoading } = useSenderLines(purpose)
  const lines = all.filter(
    ({ channel_id, line, provider }) =>
      // Once what kept it is mended, it can leave from its own line too.
      (!isQueued || channel_id !== own?.channel_id || line !== own.line) &&
      (!conversation?.contact || canReach(provider, conversation.contact)) &&
      (!is_spoken || SMS_PROVIDERS[provider].voice),
  )
  const [key, setKey] = useState(backup ? `${backup.channel_id} ${backup.line}` : '')
  const usual = lines.find(({ channel_id, line }) => channel_id === own?.channel_id && line === own.line)
  const chosen = lines.find(each => each.key === key) ?? usual ?? lines[0]
  return (
    <FormDialog
      title={isQueued ? t('Review automatic backup') : isLate ? t('Send now') : t('Review backup sender')}
      description={
        isQueued
          ? t('It leaves from there only if it has surely not left from its own line.')
          : t('It has surely not left. It is sent once, from the line that you choose.')
      }
      saveLabel={isQueued ? t('Keep this backup') : isLate ? t('Send now') : t('Send from there')}
      canSave={!!chosen}
      save={() => {
        const { channel_id, line } = chosen!
        return chooseBackupLine({ message_id, revision, from: { channel_id, line } })
      }}
      onClose={onClose}
    >
      <p dir="auto" className="whitespace-pre-line">
        {body}
      </p>
      {chosen || isLoading ? (
        <ChoiceField
          label={isLate ? t('Sender line') : t('Backup sender')}
          value={chosen?.key ?? ''}
          onChange={setKey}
          options={lines.map(({ key, label }) => [key, label] as const)}
        />
      ) : (
        <Notice>
          {purpose === 'MARKETING'
            ? t('There is no other line that receives answers, and marketing leaves only from such lines.')
            : t('There is no other line from which texts leave.')}
        </Notice>
      )}
    </FormDialog>
  )
}
