import { useLocation } from 'react-router'
import TaskDetailModal from '#client/tasks/shared/TaskDetailModal.tsx'

/** A task by its address, over the page that was open before. */
export default function TaskPermalink({ onClose }: { onClose: () => void }) {
  const address = new URLSearchParams(useLocation().search)
  const id = address.get('task_id') ?? ''
  const target = {
    commentId: address.get('comment_id'),
    rootCommentId: address.get('root_comment_id'),
    action: address.get('action'),
  }
  return (
    <TaskDetailModal
      key={id}
      taskId={id}
      initialTab={address.get('tab') ?? undefined}
      target={target}
      onClose={onClose}
    />
  )
}
