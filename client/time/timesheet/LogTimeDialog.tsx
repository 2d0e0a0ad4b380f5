import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { addTimeEntry } from '#client/time/data.ts'
import { useText } from '#client/time/timesheet/copy.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeField } from '#client/ui/editors/TimeField.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FieldTrigger } from '#client/ui/kit/FieldTrigger.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { OrganizationMemberPicker } from '#client/ui/people/OrganizationMemberPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'

interface LogTimeDialogProps {
  workspaceId: string
  /** The person may also add the time of others. */
  isWhole: boolean
  onClose: () => void
  onSaved: () => void
}

const HOUR_MS = 3_600_000

/** Adds time that somebody has worked without a timer. */
export function LogTimeDialog({ workspaceId, isWhole, onClose, onSaved }: LogTimeDialogProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const ownEmail = useAuth().user?.email ?? ''
  const { members } = useMemberDirectory()
  const [task, setTask] = useState<RecordOf<'Task'>>()
  const [member, setMember] = useState(ownEmail)
  const [now] = useState(Date.now)
  const [start, setStart] = useState(() => clockIn(timeZone, new Date(now - HOUR_MS)))
  const [end, setEnd] = useState(() => clockIn(timeZone, new Date(now)))
  /** It ends with the day before, since somebody has typed "24:00". */
  const [isMidnight, setIsMidnight] = useState(false)
  const [note, setNote] = useState('')
  const [is_billable, setIsBillable] = useState(true)
  const request = useRequest('TIME_ENTRY', 'timesheet')

  const [start_at, end_at] = [start, end].map(({ day, time }) => instantIn(timeZone, day, time).toISOString()) as [
    string,
    string,
  ]
  const isReversed = end_at <= start_at
  function endAt(time: string, isNextDay = false) {
    // Whoever then chooses an earlier time means that day.
    const days = isNextDay ? 1 : isMidnight && time > start.time ? -1 : 0
    setEnd({ day: addDays(end.day, days), time })
    setIsMidnight(isNextDay)
  }
  async function save() {
    const entry = { task_id: task!.id, start_at, end_at, is_billable, note }
    const whose = member === ownEmail ? {} : { user_email: member }
    await request.send(addTimeEntry, { ...entry, ...whose }, task!.title)
    toast({ title: t('The time was added') })
    onSaved()
  }
  return (
    <FormDialog
      title={t('Log time')}
      saveLabel={t('Log time')}
      canSave={!!task && !!member && !isReversed}
      save={save}
      request={request}
      onClose={onClose}
    >
      <FormField label={t('Task')}>
        <TaskChoice workspaceId={workspaceId} task={task} onChoose={setTask} />
      </FormField>
      {isWhole && (
        <FormField label={t('Member')}>
          <OrganizationMemberPicker members={members} value={member} onChange={setMember} label={t('Member')} />
        </FormField>
      )}
      <div className="timesheet-times">
        <DayField
          label={t('From')}
          value={start.day}
          onChange={day => {
            // Most work ends on the day on which it began.
            if (end.day === start.day) setEnd({ ...end, day })
            setStart({ ...start, day })
          }}
          required
        />
        <TimeField label={t('Start time')} value={start.time} onChange={time => setStart({ ...start, time })} />
        <DayField
          label={t('To')}
          value={end.day}
          onChange={day => {
            setEnd({ ...end, day })
            setIsMidnight(false)
          }}
          min={start.day}
          required
        />
        <TimeField
          label={t('End time')}
          value={end.time}
          onChange={endAt}
          isEnd
          error={isReversed ? t('The end must be after the start.') : undefined}
        />
      </div>
      <FormField label={t('Note')}>
        <Input dir="auto" value={note} maxLength={5000} onChange={({ target }) => setNote(target.value)} />
      </FormField>
      <Checkbox checked={is_billable} onCheckedChange={setIsBillable}>
        {t('Billable')}
      </Checkbox>
    </FormDialog>
  )
}

interface TaskChoiceProps {
  workspaceId: string
  task?: RecordOf<'Task'>
  onChoose: (task: RecordOf<'Task'>) => void
}

function TaskChoice({ workspaceId, task, onChoose }: TaskChoiceProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <FieldTrigger>
          {task ? (
            <bdi className="truncate">{task.title || t('Untitled task')}</bdi>
          ) : (
            <span className="text-muted">{t('Choose a task')}</span>
          )}
        </FieldTrigger>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Task')}>
        <TaskSearch
          label={t('Task')}
          workspaceId={workspaceId}
          onChoose={chosen => {
            setIsOpen(false)
            onChoose(chosen)
          }}
        />
      </PopoverContent>
    </Popover>
  )
}
