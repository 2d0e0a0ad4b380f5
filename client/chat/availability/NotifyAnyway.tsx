import { useState } from 'react'
import { useText } from '#client/chat/availability/copy.ts'
import type { Insisting } from '#client/chat/availability/openNotifyAnyway.ts'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { notifyAnyway } from '#client/focus/shared/data.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { preview } from '#common/core/text/plainText.ts'

const LONGEST_REASON = 240

/** For what can not wait. */
export default function NotifyAnyway(props: Insisting & { onClose: () => void }) {
  const { recipientEmail, name, requireReason, messages, onClose } = props
  const t = useText()
  const [messageId, setMessageId] = useState(messages[0]?.id ?? '')
  const [reason, setReason] = useState('')
  async function save() {
    await notifyAnyway({ messageId, recipientEmail, reason: reason.trim() })
    toast({ title: t('{0} is being notified.', name) })
  }
  return (
    <FormDialog
      title={t('Notify {0} anyway', name)}
      description={
        messages.length
          ? t('They wanted quiet. Do this only for what can not wait.')
          : t('Send your message first. Then you can notify them of it.')
      }
      saveLabel={t('Notify')}
      canSave={!!messageId && !(requireReason && !reason.trim())}
      save={save}
      onClose={onClose}
    >
      {messages.length > 0 && (
        <>
          <ChoiceField
            label={t('Message')}
            value={messageId}
            onChange={setMessageId}
            options={messages.map(message => [message.id, preview(messagePreview(message), 120) || '…'])}
          />
          <FormField label={requireReason ? t('Why it can not wait') : t('Why it can not wait (optional)')}>
            <Textarea
              dir="auto"
              rows={2}
              maxLength={LONGEST_REASON}
              value={reason}
              onChange={({ target }) => setReason(target.value)}
            />
          </FormField>
        </>
      )}
    </FormDialog>
  )
}
