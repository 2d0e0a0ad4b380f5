import './TaskTimeDialog.css'
import { useEffect, useRef, useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/tasks/shared/useTimeZone.ts'
import { useText } from '#client/time/copy.ts'
import { addTimeEntry, getTimeEntries, removeTimeEntry } from '#client/time/data.ts'
import DayPicker from '#client/ui/editors/DayPicker.tsx'
import { TaskDurationInput } from '#client/ui/editors/TaskDurationInput.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import type * as functions from '#common/time/functions.ts'
import { sayDuration } from '#common/time/sayDuration.ts'
import { workedAt } from '#common/time/workedAt.ts'

const MINUTES_OF_DAY = 24 * 60

/** Adds time that somebody has worked on a task without a timer, and shows what there is. */
export default function TaskTimeDialog({ taskId, onClose }: { taskId: string; onClose: () => void }) {
  const t = useText()
  const timeZone = useTimeZone()
  const { formatDate } = useDates()
  const { record: task } = useRecord('Task', taskId)
  const [today] = useState(() => clockIn(timeZone, new Date()).day)
  const [minutes, setMinutes] = useState<number | null>(null)
  const [day, setDay] = useState(today)
  const [note, setNote] = useState('')
  const [is_billable, setIsBillable] = useState(true)
  const isTooLong = (minutes ?? 0) > MINUTES_OF_DAY
  const last = useRef({ content: '', entry: {} as InputOf<typeof functions.addTimeEntry> })
  function save() {
    const about = { task_id: taskId, is_billable, note }
    const content = JSON.stringify([about, minutes, day])
    // Whoever tries again means the same entry, since perhaps only the answer was lost: it ends when it did then.
    if (last.current.content !== content) {
      const worked = workedAt({ day, minutes: minutes!, isToday: day === today, timeZone })
      last.current = { content, entry: { ...about, ...worked, client_request_id: newClientRequestId('time') } }
    }
    return addTimeEntry(last.current.entry)
  }
  return (
    <FormDialog
      title={t('Log time')}
      description={<bdi className="line-clamp-2">{task?.title}</bdi>}
      saveLabel={t('Log time')}
      canSave={!!minutes && !isTooLong && day <= today}
      save={save}
      onClose={onClose}
      below={<TimeEntries taskId={taskId} revision={task?.logged_seconds ?? 0} />}
    >
      <div className="task-time-fields">
        <FormField label={t('Time worked')} error={isTooLong && t('A day has 24 hours.')}>
          <span className="rd-field task-time-length">
            <TaskDurationInput label={t('Time worked')} value={minutes} onChange={setMinutes} />
          </span>
        </FormField>
        <FormField label={t('Day')}>
          <DayPicker label={t('Day')} value={day} onChange={chosen => setDay(chosen ?? today)}>
            <Button type="button" variant="secondary">
              {day === today ? t('Today') : formatDate(instantIn(timeZone, day))}
            </Button>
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

type Entries = AnswerOf<typeof functions.getTimeEntries>

/** What there is already. `revision` changes with the sum that the task holds. */
function TimeEntries({ taskId, revision }: { taskId: string; revision: number }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { user } = useAuth()
  const { everybody } = useMemberDirectory()
  const nameOf = (email: string) => everybody.find(person => person.email === email)?.name ?? email
  const [answer, setAnswer] = useState<Entries>()
  const [problem, setProblem] = useState<unknown>()
  useEffect(() => {
    let isOver = false
    getTimeEntries({ task_id: taskId, __fresh: true }).then(
      entries => isOver || setAnswer(entries),
      error => isOver || setProblem(error),
    )
    return () => void (isOver = true)
  }, [taskId, revision])
  if (problem) return <Notice tone="danger">{localizeUiError(problem)}</Notice>
  if (!answer?.entries.length) return null
  const remove = (id: string) =>
    attempt(
      async () => {
        await removeTimeEntry({ entry_id: id })
        setAnswer({ ...answer, entries: answer.entries.filter(entry => entry.id !== id) })
      },
      { failed: t('The time was not removed.') },
    )
  return (
    <section className="task-time-entries">
      <h3 className="type-caption">{answer.isWhole ? t('Logged so far') : t('Your time so far')}</h3>
      <ul>
        {answer.entries.map(({ id, user_email, start_at, duration_seconds, note }) => {
          const duration = sayDuration(duration_seconds / 60, language)
          return (
            <li key={id}>
              <span>{duration}</span>
              <span className="truncate text-muted">
                {[formatDate(start_at), answer.isWhole && nameOf(user_email), note].filter(Boolean).join(' · ')}
              </span>
              {user_email === user?.email && (
                <RiridaIconButton label={t('Remove {0}', duration)} onClick={() => void remove(id)}>
                  <RiridaTrash size={14} />
                </RiridaIconButton>
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
