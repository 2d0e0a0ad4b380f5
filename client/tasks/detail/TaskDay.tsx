import type { useDates } from '#client/core/text/useDates.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import DayPicker from '#client/tasks/editors/DayPicker.tsx'

interface TaskDayProps {
  label: string
  field: 'start_date' | 'due_date'
  format: ReturnType<typeof useDates>['formatDate']
}

/** A day of the task. */
export function TaskDay({ label, field, format }: TaskDayProps) {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const day = task[field]?.slice(0, 10) ?? null
  if (!capabilities.canEdit) return format(day)
  return (
    <DayPicker label={label} value={day} onChange={next => void saveTaskPatch({ [field]: next })}>
      <button type="button" aria-label={[label, format(day)].join(' ').trim()} className="task-property-value">
        {format(day)}
      </button>
    </DayPicker>
  )
}
