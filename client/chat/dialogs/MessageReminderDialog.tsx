import { useState } from 'react'
import { remindOfMessage } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { ReminderMoment } from '#client/ui/editors/ReminderMoment.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { takePart } from '#common/core/text/textPart.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface MessageReminderDialogProps {
  message: RecordOf<'ChatMessage'>
  /** The part of it that they have marked. */
  selectedText: string
  onClose: () => void
}

/** When somebody wants to hear of a message again. Each has one reminder, which can be moved. */
export default function MessageReminderDialog({ message, selectedText, onClose }: MessageReminderDialogProps) {
  const t = useText()
  const { formatDate } = useDates()
  const timeZone = useTimeZone()
  const [now] = useState(Date.now)
  const { records } = useRecords('MessageReminder', { query: { message_id: message.id }, limit: 1 })
  const [known] = records
  const [chosen, setClock] = useState<ReturnType<typeof clockIn>>()
  const clock =
    chosen ??
    (known
      ? clockIn(timeZone, new Date(known.remind_at))
      : { day: addDays(clockIn(timeZone, new Date(now)).day, 1), time: '09:00' })
  const at = instantIn(timeZone, clock.day, clock.time)
  const selected_text = selectedText.trim().slice(0, 1024) || takePart(message.body_text ?? '', known?.part)
  const isPast = !(at.getTime() > now)

  async function save() {
    await remindOfMessage({ message_id: message.id, remind_at: at.toISOString(), selected_text })
    toast({ title: t('Reminder saved') })
  }
  async function remove() {
    onClose()
    const work = () => remindOfMessage({ message_id: message.id, remind_at: null })
    await attempt(work, { done: t('Reminder deleted'), failed: t('The reminder was not removed.') })
  }

  return (
    <FormDialog
      title={t('Reminder')}
      description={
        <bdi className="line-clamp-2">{selected_text || messagePreview(message) || t('Attachment message')}</bdi>
      }
      saveLabel={t('Save')}
      canSave={!isPast}
      save={save}
      onClose={onClose}
    >
      <ReminderMoment clock={clock} onChange={setClock} timeZone={timeZone} now={now} />
      <output className="text-muted">
        {isPast
          ? t('Choose a future time.')
          : t('You will be reminded on {0}.', formatDate(at, { dateStyle: 'medium', timeStyle: 'short' }))}
      </output>
      {known && (
        <Button type="button" variant="ghost" className="self-start" onClick={() => void remove()}>
          {t('Remove')}
        </Button>
      )}
    </FormDialog>
  )
}
