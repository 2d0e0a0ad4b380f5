import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { openTaskPriorityManager, useOpenedPriorityManager } from '#client/tasks/shared/openTaskPriorityManager.ts'
import { openStatusManager, useOpenedStatusManager } from '#client/tasks/workflows/openStatusManager.ts'

const StatusManager = lazyPage(() => import('#client/tasks/shared/StatusManager.tsx'), 'StatusManager')
const TaskPriorityManager = lazyPage(
  () => import('#client/tasks/shared/TaskPriorityManager.tsx'),
  'TaskPriorityManager',
)
const closeStatuses = () => openStatusManager(null)
const closePriorities = () => openTaskPriorityManager(null)

/** The editors of what tasks can be show over every page. */
export default function WorkflowOverlay() {
  const statuses = useOpenedStatusManager()
  const priorities = useOpenedPriorityManager()
  return (
    <Suspense>
      {statuses && <StatusManager {...statuses} onClose={closeStatuses} />}
      {priorities && <TaskPriorityManager {...priorities} onClose={closePriorities} />}
    </Suspense>
  )
}
