import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import { useText } from '#client/tasks/links/copy.ts'
import LinkPicker from '#client/tasks/links/LinkPicker.tsx'
import type { LinkedFrom } from '#client/tasks/links/linkPicking.ts'
import { useTaskLinks } from '#client/tasks/links/useTaskLinks.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { LinkMode } from '#common/links/taskLinks.ts'

/** The dialog in which people find a task to link an open one with. */
export default function LinkTaskDialog({ task, onLink, onClose }: LinkedFrom & { onClose: () => void }) {
  const t = useText()
  function link({ id }: { id: string }, mode: LinkMode) {
    onLink()
    void attempt(() => taskAccess.saveRelationship(task, id, mode), { failed: t('The tasks were not linked') })
  }
  return <LinkPicker task={task} links={useTaskLinks(task).links} onChoose={link} onClose={onClose} />
}
