import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { useLayoutTasks } from '#client/tasks/views/simple/useLayoutTasks.ts'

const MOST_TASKS = 24

/** The tasks of a list as branches of it. */
export default function ListMindMapView(props: ListLayoutProps) {
  const t = useText()
  return (
    <LayoutTasks found={useLayoutTasks(props)} most={MOST_TASKS}>
      {tasks => (
        <section aria-label={t('List mind map')} className="simple-mind-map">
          <h2>
            <bdi>{props.list.name}</bdi>
          </h2>
          <ul>
            {tasks.map(task => (
              <li key={task.id}>
                <TaskEntry task={task} />
              </li>
            ))}
          </ul>
        </section>
      )}
    </LayoutTasks>
  )
}
