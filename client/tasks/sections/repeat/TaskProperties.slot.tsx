import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { RepeatRow } from '#client/tasks/sections/repeat/RepeatRow.tsx'
import { useRepeat } from '#client/tasks/sections/repeat/useRepeat.ts'

/** How the open task repeats. */
export default function TaskRepeat() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const { running, error, reload, save } = useRepeat(task.id)
  if (error)
    return (
      <TaskProperty label={t('Repeat')}>
        <button type="button" className="task-property-value" onClick={reload}>
          <span className="truncate">{t('Could not be loaded. Try again')}</span>
        </button>
      </TaskProperty>
    )
  return <RepeatRow task={task} {...running} canEdit={capabilities.canEdit} onSave={save} />
}
