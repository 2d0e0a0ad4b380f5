import { CalendarRow } from '#client/tasks/calendar/CalendarRow.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'

export default function TaskInCalendar() {
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  return <CalendarRow task={task} onSave={capabilities.canEdit ? saveTaskPatch : undefined} />
}
