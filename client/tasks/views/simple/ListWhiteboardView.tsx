import '#client/tasks/views/simple/simple.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { useLayoutTasks } from '#client/tasks/views/simple/useLayoutTasks.ts'
import { statusEditorGroup } from '#client/tasks/workflows/statusRows.ts'

const MOST_TASKS = 8

/** What is still an idea, what is being worked on and what is done, as notes on a wall. */
export default function ListWhiteboardView(props: ListLayoutProps) {
  const t = useText()
  const parts = [
    { title: t('Ideas'), groups: ['not_started'] },
    { title: t('In progress'), groups: ['active'] },
    { title: t('Done'), groups: ['done', 'closed'] },
  ]
  return (
    <div className="simple-whiteboard">
      {parts.map(({ title, groups }) => (
        <Notes
          key={title}
          {...props}
          title={title}
          some={props.columns.filter(({ status }) => groups.includes(statusEditorGroup(status)))}
        />
      ))}
    </div>
  )
}

interface NotesProps extends ListLayoutProps {
  title: string
  some: readonly CountedStatus[]
}

function Notes({ title, some, ...layout }: NotesProps) {
  const { language } = useLanguage()
  const found = useLayoutTasks(layout, some)
  return (
    <section aria-label={title}>
      <h2>
        {title} <span>{found.count.toLocaleString(language)}</span>
      </h2>
      <LayoutTasks found={found} most={MOST_TASKS}>
        {tasks => (
          <ul>
            {tasks.map(task => (
              <li key={task.id}>
                <TaskEntry task={task} />
              </li>
            ))}
          </ul>
        )}
      </LayoutTasks>
    </section>
  )
}
