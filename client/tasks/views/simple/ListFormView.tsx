import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import { LayoutTasks } from '#client/tasks/views/simple/LayoutTasks.tsx'
import { TaskEntry } from '#client/tasks/views/simple/TaskEntry.tsx'
import { useLayoutTasks } from '#client/tasks/views/simple/useLayoutTasks.ts'
import { RiridaPanel } from '#client/ui/kit/RiridaPanel.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'

const MOST_TASKS = 14

/** The tasks of a list as the lines of a form. */
export default function ListFormView(props: ListLayoutProps) {
  const t = useText()
  return (
    <LayoutTasks found={useLayoutTasks(props)} most={MOST_TASKS}>
      {tasks => (
        <RiridaPanel className="simple-panel">
          <SectionHeader title={t('Task Form')} />
          <ul>
            {tasks.map(task => (
              <li key={task.id}>
                <TaskEntry task={task} mark={<span aria-hidden className="simple-marker" />} />
              </li>
            ))}
          </ul>
        </RiridaPanel>
      )}
    </LayoutTasks>
  )
}
