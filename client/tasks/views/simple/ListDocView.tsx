import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { ListLayoutProps } from '#client/tasks/shared/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { useLayoutTasks } from '#client/tasks/views/simple/useLayoutTasks.ts'
import type { RecordOf } from '#common/core/records.ts'
import { notificationMessageText } from '#common/core/text/plainText.ts'

const MOST_TASKS = 20

/** The tasks of a list as one document, each with what is written in it. */
export default function ListDocView(props: ListLayoutProps) {
  return (
    <LayoutTasks found={useLayoutTasks(props)} most={MOST_TASKS}>
      {tasks => <Chapters tasks={tasks} />}
    </LayoutTasks>
  )
}

function Chapters({ tasks }: { tasks: readonly RecordOf<'Task'>[] }) {
  const t = useText()
  const { language } = useLanguage()
  // Lists come without their descriptions.
  const { records } = useRecords('Task', {
    query: { id: tasks.map(({ id }) => id) },
    projection: 'task_core',
    limit: MOST_TASKS,
  })
  return (
    <ol className="simple-doc">
      {tasks.map((task, at) => {
        const whole = records.find(({ id }) => id === task.id)
        const text = notificationMessageText(whole?.description)
        return (
          <li key={task.id}>
            <TaskEntry task={task} mark={<b>{(at + 1).toLocaleString(language)}.</b>}>
              {text ? (
                <span dir="auto" className="ltr:text-left rtl:text-right">
                  {text}
                </span>
              ) : (
                whole && t('No description.')
              )}
            </TaskEntry>
          </li>
        )
      })}
    </ol>
  )
}
