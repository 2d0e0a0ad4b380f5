import type { useDates } from '#client/core/text/useDates.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import type { RangeField } from '#client/tasks/editors/dateRange.ts'
import DateRangePicker from '#client/tasks/editors/DateRangePicker.tsx'

interface TaskDayProps {
  label: string
  field: RangeField
  format: ReturnType<typeof useDates>['formatDate']
}

/** A day of the task. */
export function TaskDay({ label, field, format }: TaskDayProps) {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const range = { start_date: task.start_date?.slice(0, 10) ?? null, due_date: task.due_date?.slice(0, 10) ?? null }
  const day = format(range[field])
  if (!capabilities.canEdit) return day
  return (
    <DateRangePicker field={field} range={range} onChange={saveTaskPatch}>
      <button type="button" aria-label={[label, day].join(' ').trim()} className="task-property-value">
        {day}
      </button>
    </DateRangePicker>
  )
}
