import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import type { RangeField } from '#client/ui/editors/dateRange.ts'
import DateRangePicker from '#client/ui/editors/DateRangePicker.tsx'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

/** A day of the task. */
export function TaskDay({ label, field }: { label: string; field: RangeField }) {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const dayLabel = useDayLabel()
  const today = useToday()
  const range = { start_date: task.start_date?.slice(0, 10) ?? null, due_date: task.due_date?.slice(0, 10) ?? null }
  const day = range[field]
  const text = day ? dayLabel(day, today, { dateStyle: 'medium' }) : ''
  const isLate = field === 'due_date' && !!day && day < today && !isTaskComplete(task)
  const shown = isLate ? <span className="text-danger">{text}</span> : text
  if (!capabilities.canEdit) return shown
  return (
    <DateRangePicker field={field} range={range} onChange={saveTaskPatch}>
      <button type="button" aria-label={[label, text].join(' ').trim()} className="task-property-value">
        {shown}
      </button>
    </DateRangePicker>
  )
}
