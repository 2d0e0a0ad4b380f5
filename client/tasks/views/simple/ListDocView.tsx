import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { countTasks } from '#client/tasks/list/chooseStatuses.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useTaskOrder } from '#client/tasks/rows/useTaskOrder.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { notificationMessageText } from '#common/core/text/plainText.ts'

const MOST_TASKS = 20

/** The tasks of a list as one document, each with what is written in it. */
export default function ListDocView({ list, search, columns }: ListLayoutProps) {
  const t = useText()
  const { language } = useLanguage()
  const order = useTaskOrder({ list_id: list.id, space_id: list.space_id })
  const { records: tasks, ...state } = useRecords('Task', {
    ...search,
    ...order,
    projection: 'task_core', // lists come without the descriptions
    limit: MOST_TASKS,
  })
  const count = countTasks(columns)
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
