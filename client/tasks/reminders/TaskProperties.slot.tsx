import { useRecords } from '#client/core/data/useRecords.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { openReminder } from '#client/tasks/openReminder.ts'
import { useText } from '#client/tasks/reminders/copy.ts'
import { useReminderTexts } from '#client/tasks/reminders/useReminderTexts.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** When the person wants to hear of the task. Others have reminders of their own. */
export default function TaskReminders() {
  const t = useText()
  const { label } = useReminderTexts()
  const { task } = useTaskDetail()
  const { records, error, reload } = useRecords('Reminder', { query: { task_id: task.id }, sort: 'remind_at' })
  // Those of something that was said or done are found there.
  const reminders = records.filter(
    ({ status, source_type }) => status === 'ACTIVE' && ['task', 'task_date'].includes(source_type),
  )
  const add = () => openReminder({ taskId: task.id, isFurther: true })
  return (
    <TaskProperty label={t('Reminder')}>
      {error ? (
        <button type="button" className="task-property-value" onClick={reload}>
          {t('Retry loading reminders')}
        </button>
      ) : reminders.length ? (
        <>
          <span className="task-reminders">
            {reminders.map(reminder => (
              <button
                key={reminder.id}
                type="button"
                className="task-property-value"
                onClick={() => openReminder({ taskId: task.id, reminderId: reminder.id })}
              >
                <span className="truncate">{label(reminder)}</span>
              </button>
            ))}
          </span>
          <RiridaIconButton label={t('Set reminder')} onClick={add}>
            <RiridaPlus size={14} />
          </RiridaIconButton>
        </>
      ) : (
        <button type="button" aria-label={t('Set reminder')} className="task-property-value" onClick={add} />
      )}
    </TaskProperty>
  )
}
