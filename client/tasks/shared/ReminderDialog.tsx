import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/reminders/copy.ts'
import { deleteReminder, saveReminder } from '#client/tasks/reminders/data.ts'
import { ReminderMoment } from '#client/tasks/reminders/ReminderMoment.tsx'
import { useReminderTexts, useTimeZone } from '#client/tasks/reminders/useReminderTexts.ts'
import type { Reminding } from '#client/tasks/shared/openReminder.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectSeparator,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { anchorDay, REMINDER_ANCHORS, type ReminderAnchor, reminderMoment } from '#common/reminders/reminderTimes.ts'

interface ReminderDialogProps extends Reminding {
  onClose: () => void
}

/** When somebody wants to hear of a task, or of a comment in it. */
export default function ReminderDialog({ onClose, ...reminding }: ReminderDialogProps) {
  const t = useText()
  const { taskId, comment, reminderId, isFurther } = reminding
  const { record: task, isLoading, error, reload } = useRecord('Task', taskId)
  const ofTask = { task_id: taskId, source_type: ['task', 'task_date'], status: 'ACTIVE' }
  const query = reminderId ? { id: reminderId } : comment || isFurther ? null : ofTask
  const { records, ...reading } = useRecords('Reminder', query && { query, sort: 'remind_at', limit: 1 })
  const [reminder] = records
  const subject = comment?.text ?? task?.title
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent className="reminder-dialog">
        <DialogHeader>
          <DialogTitle>{t('Reminder')}</DialogTitle>
          <DialogDescription className="line-clamp-2">
            <bdi>{subject}</bdi>
          </DialogDescription>
        </DialogHeader>
        {task && !reading.isLoading ? (
          <ReminderForm task={task} comment={comment} reminder={reminder} onClose={onClose} />
        ) : isLoading || reading.isLoading ? (
          <Skeleton className="mt-lg h-row" />
        ) : (
          <Notice tone="danger" action={<Button onClick={reload}>{t('Try again')}</Button>}>
            {error ? localizeUiError(error) : t('This task is not here any more.')}
          </Notice>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Hours from a day, of which nobody has to think. */
const offsets = [0, -1, -3, -24, -48, -7 * 24, 24]
const fixed = 'fixed'
const toChoice = (anchor: ReminderAnchor, offset: number) => `${anchor} ${offset}`

interface ReminderFormProps {
  task: RecordOf<'Task'>
  comment: Reminding['comment']
  reminder: RecordOf<'Reminder'> | undefined
  onClose: () => void
}

function ReminderForm({ task, comment, reminder, onClose }: ReminderFormProps) {
  const t = useText()
  const { tieLabel, label, moment } = useReminderTexts()
  const { confirmRemoval } = useRemovalConfirmation()
  const ownZone = useTimeZone()
  const timeZone = reminder?.timezone ?? ownZone
  const [now] = useState(Date.now)
  const anchors = comment
    ? []
    : REMINDER_ANCHORS.filter(anchor => anchorDay(task, anchor) || anchor === reminder?.anchor)

  const [choice, setChoice] = useState(() => {
    if (reminder) return reminder.anchor ? toChoice(reminder.anchor, reminder.offset_hours ?? 0) : fixed
    const ahead = (anchor: ReminderAnchor) => reminderMoment(anchorDay(task, anchor)!, -1, timeZone).getTime() > now
    const first = anchors.find(ahead)
    return first ? toChoice(first, -1) : fixed
  })
  const [clock, setClock] = useState(() => {
    if (reminder?.remind_at) return clockIn(ownZone, new Date(reminder.remind_at))
    return { day: addDays(clockIn(ownZone, new Date(now)).day, 1), time: '09:00' }
  })
  const [isSaving, setIsSaving] = useState(false)
  const [error, setError] = useState('')

  const [anchor, offset] = choice === fixed ? [] : (choice.split(' ') as [ReminderAnchor, string])
  const day = anchor && anchorDay(task, anchor)
  const at = day
    ? reminderMoment(day, Number(offset), timeZone)
    : anchor
      ? null
      : instantIn(ownZone, clock.day, clock.time)
  const isPast = !at || !(at.getTime() > now)

  async function save() {
    if (isPast) return
    setIsSaving(true)
    setError('')
    try {
      await saveReminder({
        task_id: task.id,
        title: (comment?.text ?? task.title).slice(0, 1000),
        reminder_id: reminder?.id,
        ...(anchor
          ? { source_type: 'task_date', source_id: task.id, anchor, offset_hours: Number(offset), timezone: timeZone }
          : {
              source_type: comment ? 'task_comment' : 'task',
              source_id: comment?.id ?? task.id,
              remind_at: at.toISOString(),
            }),
      })
      onClose()
      toast({ title: t('Reminder saved') })
    } catch (error) {
      setError(localizeUiError(error))
      setIsSaving(false)
    }
  }
  async function remove({ id }: RecordOf<'Reminder'>) {
    if (!(await confirmRemoval(label(reminder!)))) return
    onClose()
    const outcomes = { done: t('Reminder deleted'), failed: t('The reminder was not removed.') }
    await attempt(() => deleteReminder(id), outcomes)
  }

  return (
    <form
      onSubmit={event => {
        event.preventDefault()
        void save()
      }}
    >
      {anchors.length > 0 && (
        <FormField label={t('Remind me')} className="mt-lg">
          <Select value={choice} onValueChange={setChoice}>
            <SelectTrigger>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {anchors.map(each => (
                <SelectGroup key={each}>
                  {[...new Set([...offsets, each === anchor ? Number(offset) : 0])].map(hours => (
                    <SelectItem key={hours} value={toChoice(each, hours)}>
                      {tieLabel(each, hours)}
                    </SelectItem>
                  ))}
                  <SelectSeparator />
                </SelectGroup>
              ))}
              <SelectItem value={fixed}>{t('Specific date and time')}</SelectItem>
            </SelectContent>
          </Select>
        </FormField>
      )}
      {!anchor && <ReminderMoment clock={clock} onChange={setClock} timeZone={ownZone} now={now} />}
      <output className="mt-md block text-muted">
        {isPast ? t('Choose a future time.') : t('You will be reminded on {0}.', moment(at))}{' '}
        {anchor && !isPast && t('It moves along when the date changes.')}
      </output>
      {error && (
        <Notice tone="danger" className="mt-md">
          {error}
        </Notice>
      )}
      <DialogFooter>
        {reminder && (
          <Button variant="ghost" className="me-auto" disabled={isSaving} onClick={() => void remove(reminder)}>
            {t('Remove')}
          </Button>
        )}
        <Button variant="outline" disabled={isSaving} onClick={onClose}>
          {t('Cancel')}
        </Button>
        <Button type="submit" busy={isSaving} disabled={isPast}>
          {t('Save')}
        </Button>
      </DialogFooter>
    </form>
  )
}
