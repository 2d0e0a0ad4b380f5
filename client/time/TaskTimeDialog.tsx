import './TaskTimeDialog.css'
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/time/copy.ts'
import { addTimeEntry } from '#client/time/data.ts'
import type { TaskTime } from '#client/time/shared/openTaskTime.ts'
import TimeEntries from '#client/time/shared/TimeEntries.tsx'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { TaskDurationInput } from '#client/ui/editors/TaskDurationInput.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { workedAt } from '#common/time/workedAt.ts'

const MINUTES_OF_DAY = 24 * 60

/** Adds time that somebody has worked on a task without a timer, and shows what there is. */
export default function TaskTimeDialog({ taskId, forgotten, onClose }: TaskTime & { onClose: () => void }) {
  const t = useText()
  const timeZone = useTimeZone()
  const { formatDate } = useDates()
  const { known: task } = useRecord('Task', taskId)
  const [today] = useState(() => clockIn(timeZone, new Date()).day)
  const [minutes, setMinutes] = useState<number | null>(null)
  const [day, setDay] = useState(() => (forgotten ? clockIn(timeZone, new Date(forgotten.start_at)).day : today))
  const [note, setNote] = useState('')
  const [is_billable, setIsBillable] = useState(forgotten?.is_billable ?? true)
  const isTooLong = (minutes ?? 0) > MINUTES_OF_DAY
  const request = useRequest('TIME_ENTRY', taskId)
  function save() {
    const worked = workedAt({ day, minutes: minutes!, isToday: day === today, timeZone })
    return request.send(addTimeEntry, { task_id: taskId, is_billable, note, ...worked }, task?.title)
  }
  return (
    <FormDialog
      title={t('Log time')}
      description={<bdi className="line-clamp-2">{task?.title ?? forgotten?.task_title}</bdi>}
      saveLabel={t('Log time')}
      canSave={!!minutes && !isTooLong && day <= today}
      save={save}
      request={request}
      onClose={onClose}
      below={
        <div className="task-time-before">
          <TimeEntries taskId={taskId} revision={task?.logged_seconds ?? 0} />
        </div>
      }
    >
      {forgotten && (
        <Notice>
          {t(
            'This timer ran on since {0}. How long did you work?',
            formatDate(forgotten.start_at, { dateStyle: 'medium', timeStyle: 'short' }),
          )}
        </Notice>
      )}
      <div className="task-time-fields">
        <FormField label={t('Time worked')} error={isTooLong && t('A day has 24 hours.')}>
          <span className="rd-field task-time-length">
            <TaskDurationInput label={t('Time worked')} value={minutes} onChange={setMinutes} />
          </span>
        </FormField>
        <FormField label={t('Day')}>
          <DayPicker label={t('Day')} value={day} onChange={chosen => setDay(chosen ?? today)}>
            <FieldTrigger>{day === today ? t('Today') : formatDate(instantIn(timeZone, day))}</FieldTrigger>
          </DayPicker>
        </FormField>
      </div>
      <FormField label={t('Note')}>
        <Input value={note} maxLength={5000} onChange={event => setNote(event.target.value)} />
      </FormField>
      <Checkbox checked={is_billable} onCheckedChange={setIsBillable}>
        {t('Billable')}
      </Checkbox>
    </FormDialog>
  )
}
