/*
 * Turns an address into an open task dialog. A code in the address goes to `TaskFinder`, which
 * hands the id it finds to `openTask`; an id in the query opens the dialog at once and falls back
 * to `TaskFinder` only when the task is missing. The tab and the comment to show travel along in
 * both cases.
 */
import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { taskNumberFromPath } from '#client/core/navigation/entityLinkPaths.ts'
import { taskCodeFromTasksHost } from '#client/core/navigation/taskAddresses.ts'
import { TaskFinder } from '#client/tasks/links/TaskFinder.tsx'
import { TaskNotFound } from '#client/tasks/links/TaskNotFound.tsx'
import { useTaskPreview } from '#client/tasks/links/useTaskPreview.ts'
import TaskDetailModal from '#client/tasks/TaskDetailModal.tsx'

/** A task by its address, over the page that was open before. The address names its id or its code. */
export default function TaskPermalink({ onClose }: { onClose: () => void }) {
  const { pathname, search } = useLocation()
  const address = new URLSearchParams(search)
  const commentId = address.get('comment_id') ?? address.get('commentId')
  const rootCommentId = address.get('root_comment_id') ?? address.get('rootCommentId')
  const isUnread = address.get('comment_focus') === 'unread'
  const target = { commentId, rootCommentId, isUnread, action: address.get('action') }
  const preview = useTaskPreview()
  // Keyed by id, so another task gets a new dialog and no leftover state. A tab named in the
  // address wins; without one, a comment link opens the activity tab.
  const openTask = (id: string, whenMissing?: ReactNode) => (
    <TaskDetailModal
      key={id}
      taskId={id}
      preview={preview}
      initialTab={address.get('tab') ?? (commentId || rootCommentId ? 'activity' : undefined)}
      target={target}
      onClose={onClose}
      whenMissing={whenMissing}
    />
  )

  const code = taskNumberFromPath(pathname) ? pathname : taskCodeFromTasksHost(pathname)
  if (code) return <TaskFinder key={code} token={code} onClose={onClose} onFound={openTask} />
  // Takes the first of the three names that is not blank after trimming: `?task_id=%20&id=7` gives
  // `7`.
  const id = ['task_id', 'taskId', 'id'].map(name => address.get(name)?.trim()).find(Boolean) ?? ''
  // Most tasks are here. Only what is not may lie in another workspace.
  return id ? openTask(id, <TaskFinder token={id} onClose={onClose} />) : <TaskNotFound token="" onClose={onClose} />
}
