import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskMenu, useTaskQuestion } from '#client/tasks/actions/taskQuestions.ts'

const TaskContextMenu = lazyPage(() => import('#client/tasks/actions/TaskContextMenu.tsx'), 'TaskContextMenu')
const TaskQuestions = lazyPage(() => import('#client/tasks/actions/TaskQuestions.tsx'), 'TaskQuestions')

/** The menu of a task, and what is asked after it, show over every page. */
export default function TaskActionsOverlay() {
  const menu = useTaskMenu()
  const question = useTaskQuestion()
  return (
    <Suspense>
      {menu && <TaskContextMenu key={menu.task.id} {...menu} />}
      {question && <TaskQuestions {...question} />}
    </Suspense>
  )
}
