import { Suspense, useEffect } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { openLinkPicker, useTaskToLink } from '#client/tasks/links/linkPicking.ts'

const TaskLinkDialog = lazyPage(() => import('#client/tasks/links/TaskLinkDialog.tsx'), 'TaskLinkDialog')

/** The dialog in which people find a task to link the open one with. */
export default function TaskLinkOverlay() {
  const { task } = useTaskDetail()
  // Whoever opens it types at once.
  useEffect(() => void TaskLinkDialog.preload().catch(() => {}), [])
  const isOpen = useTaskToLink() === task.id
  return (
    isOpen && (
      <Suspense>
        <TaskLinkDialog onClose={() => openLinkPicker(null)} />
      </Suspense>
    )
  )
}
