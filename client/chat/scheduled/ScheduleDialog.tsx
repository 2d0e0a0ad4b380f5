import { useState } from 'react'
import { useText } from '#client/chat/scheduled/copy.ts'
import type { Scheduling } from '#client/chat/scheduled/openScheduling.ts'
import { MentionInput } from '#client/chat/shared/composer/MentionInput.tsx'
import { useMentionable } from '#client/chat/useMentionable.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { ReminderMoment } from '#client/ui/editors/ReminderMoment.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { addDays } from '#common/core/days.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface ScheduleDialogProps extends Scheduling {
  onClose: () => void
}

/** When a message is to be sent, and what it says. */
export default function ScheduleDialog({ channel, hasFiles, sendAt, save, onClose, ...written }: ScheduleDialogProps) {
  const t = useText()
  const mentionable = useMentionable(channel)
  const { formatDate } = useDates()
  const timeZone = useTimeZone()
  const [now] = useState(Date.now)
  const [requestId] = useState(() => newClientRequestId('chat-later'))
  const [bodyRich, setBody] = useState(written.bodyRich)
  const [clock, setClock] = useState(() =>
    sendAt && Date.parse(sendAt) > now
      ? clockIn(timeZone, new Date(sendAt))
      : { day: addDays(clockIn(timeZone, new Date(now)).day, 1), time: '09:00' },
  )
  const at = instantIn(timeZone, clock.day, clock.time)
  const isPast = !(at.getTime() > now)

  return (
    <FormDialog
      title={t('Send later')}
      saveLabel={t('Schedule')}
      canSave={!isPast && (hasFiles || !!bodyRich.trim())}
      save={() => save({ requestId, sendAt: at.toISOString(), bodyRich: bodyRich.trim() })}
      onClose={onClose}
    >
      <FormField label={t('Message')}>
        <MentionInput value={bodyRich} onChange={setBody} rows={2} className="rd-field max-h-[30vh]" {...mentionable} />
      </FormField>
      <ReminderMoment clock={clock} onChange={setClock} timeZone={timeZone} now={now} />
      <output className="text-muted">
        {isPast
          ? t('Choose a future time.')
          : t('It will be sent on {0}.', formatDate(at, { dateStyle: 'medium', timeStyle: 'short' }))}
      </output>
    </FormDialog>
  )
}
