import { taskAccess } from '#client/core/services/taskAccess.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { LinkPicker } from '#client/tasks/links/LinkPicker.tsx'
import { useTaskLinks } from '#client/tasks/links/useTaskLinks.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Links the open task with another one. */
export default function TaskLinkDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { task, showTab } = useTaskDetail()
  return (
    <LinkPicker
      task={task}
      links={useTaskLinks(task)}
      onClose={onClose}
      onChoose={(other, mode) => {
        showTab('action') // where the link shows at once
        void attempt(() => taskAccess.saveRelationship(task, other.id, mode), {
          failed: t('The tasks were not linked'),
        })
      }}
    />
  )
}
