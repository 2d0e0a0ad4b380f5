import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { ListLayoutProps } from '#client/tasks/shared/ListLayout.ts'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { useTaskPriorities } from '#client/tasks/shared/useTaskPriorities.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { notificationMessageText } from '#common/core/text/plainText.ts'
import { taskSearchOrder } from '#common/tasks/taskSearchOrder.ts'

const MOST_TASKS = 20

/** The tasks of a list as one document, each with what is written in it. */
export default function ListDocView({ list, search, columns }: ListLayoutProps) {
  const t = useText()
  const { language } = useLanguage()
  const { statuses, sortField, sortDirection } = useTaskTable()
  const priorities = useTaskPriorities({ list_id: list.id, space_id: list.space_id })
  const { records: tasks, ...state } = useRecords('Task', {
    ...search,
    ...taskSearchOrder({ statuses, priorities, sortField, sortDirection }),
    projection: 'task_core', // lists come without the descriptions
    limit: MOST_TASKS,
  })
  const count = columns.reduce((sum, column) => sum + column.count, 0)
  return (
    <LayoutTasks found={{ tasks, count, ...state }} most={MOST_TASKS}>
      {tasks => (
        <ol className="simple-doc">
          {tasks.map((task, at) => {
            const text = notificationMessageText(task.description)
            return (
              <li key={task.id}>
                <TaskEntry task={task} mark={<b>{(at + 1).toLocaleString(language)}.</b>}>
                  {text ? (
                    <span dir="auto" className="ltr:text-left rtl:text-right">
                      {text}
                    </span>
                  ) : (
                    t('No description.')
                  )}
                </TaskEntry>
              </li>
            )
          })}
        </ol>
      )}
    </LayoutTasks>
  )
}
