import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { RepeatRow } from '#client/tasks/sections/repeat/RepeatRow.tsx'
import { useRepeat } from '#client/tasks/sections/repeat/useRepeat.ts'

/** How the open task repeats. */
export default function TaskRepeat() {
  const { task, capabilities } = useTaskDetail()
  const { schedule, save } = useRepeat(task.id)
  return <RepeatRow task={task} schedule={schedule} canEdit={capabilities.canEdit} onSave={save} />
}
