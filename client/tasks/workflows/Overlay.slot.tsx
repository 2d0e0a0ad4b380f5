/*
 * Shows the status, priority and tag editors on request. Each has a hook that gives what it was
 * opened with, or nothing, and those values are spread into the editor as props. Closing calls the
 * matching open function with null, so opening and closing go through the same place.
 */
import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { openTagManager, useOpenedTagManager } from '#client/tasks/shared/openTagManager.ts'
import { openTaskPriorityManager, useOpenedPriorityManager } from '#client/tasks/shared/openTaskPriorityManager.ts'
import { openStatusManager, useOpenedStatusManager } from '#client/tasks/workflows/openStatusManager.ts'

const StatusManager = lazyPage(() => import('#client/tasks/shared/StatusManager.tsx'), 'StatusManager')
const TaskPriorityManager = lazyPage(
  () => import('#client/tasks/shared/TaskPriorityManager.tsx'),
  'TaskPriorityManager',
)
const TagManager = lazyPage(() => import('#client/tasks/shared/TagManager.tsx'), 'TagManager')
/**
 * These stand outside the component, so the editors get the same `onClose` at each render.
 */
const closeStatuses = () => openStatusManager(null)
const closePriorities = () => openTaskPriorityManager(null)
const closeTags = () => openTagManager(null)

/** The editors of what tasks can be show over every page. */
export default function WorkflowOverlay() {
  const statuses = useOpenedStatusManager()
  const priorities = useOpenedPriorityManager()
  const tags = useOpenedTagManager()
  // There is no fallback, so nothing shows here while an editor suspends.
  return (
    <Suspense>
      {statuses && <StatusManager {...statuses} onClose={closeStatuses} />}
      {priorities && <TaskPriorityManager {...priorities} onClose={closePriorities} />}
      {tags && <TagManager {...tags} onClose={closeTags} />}
    </Suspense>
  )
}
