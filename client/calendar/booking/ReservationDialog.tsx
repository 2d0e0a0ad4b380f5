import { useState } from 'react'
import { useText } from '#client/calendar/booking/copy.ts'
import { reserveCalendarResource } from '#client/calendar/booking/shared/data.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface ReservationDialogProps {
  resource: RecordOf<'CalendarResource'>
  onClose: () => void
}

export function ReservationDialog({ resource, onClose }: ReservationDialogProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const request = useRequest('RESERVATION', resource.id)
  const [title, setTitle] = useState('')
  // The next full hour, if it is not too late for today.
  const [first] = useState(() => clockIn(timeZone, new Date(Math.ceil(Date.now() / 3_600_000) * 3_600_000)))
  const [day, setDay] = useState(first.day)
  const [start, setStart] = useState(first.time)
  const [end, setEnd] = useState(() =>
    first.time < '23' ? `${String(Number(first.time.slice(0, 2)) + 1).padStart(2, '0')}:00` : '23:59',
  )
  const start_at = instantIn(timeZone, day, start).toISOString()
  // Until midnight means until the end of the day.
  const end_at = instantIn(timeZone, end === '00:00' ? addDays(day, 1) : day, end).toISOString()
  const isBackwards = end_at <= start_at
  return (
    <FormDialog
      title={t('Reserve {0}', resource.name)}
      saveLabel={t('Reserve')}
      canSave={!!title.trim() && !!day && !isBackwards}
      request={request}
      save={() => request.send(reserveCalendarResource, { resource_id: resource.id, title, start_at, end_at }, title)}
      onClose={onClose}
    >
      <FormField label={t('What for?')}>
        <Input maxLength={150} value={title} onChange={({ target }) => setTitle(target.value)} />
      </FormField>
      <DayField label={t('Date')} value={day} onChange={setDay} required />
      <div className="grid grid-cols-2 gap-md">
        <TimeField label={t('Start time')} value={start} onChange={setStart} />
        <TimeField
          label={t('End time')}
          value={end}
          onChange={setEnd}
          isEnd
          error={isBackwards ? t('The end must be after the start.') : undefined}
        />
      </div>
    </FormDialog>
  )
}
