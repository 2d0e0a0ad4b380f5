import { Suspense, useEffect } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { openLinkPicker, useTaskToLink } from '#client/tasks/links/linkPicking.ts'
import { useTaskLinks } from '#client/tasks/links/useTaskLinks.ts'
import { taskAccess } from '#client/tasks/shared/taskAccess.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import type { LinkMode } from '#common/links/taskLinks.ts'

const LinkPicker = lazyPage(() => import('#client/tasks/links/LinkPicker.tsx'), 'LinkPicker')

/** The dialog in which people find a task to link the open one with. */
export default function TaskLinkOverlay() {
  const { task } = useTaskDetail()
  // Whoever opens it types at once.
  useEffect(() => void LinkPicker.preload().catch(() => {}), [])
  return (
    useTaskToLink() === task.id && (
      <Suspense>
        <LinkOpenTask />
      </Suspense>
    )
  )
}

function LinkOpenTask() {
  const t = useText()
  const { task, showTab } = useTaskDetail()

  function link({ id }: { id: string }, mode: LinkMode) {
    showTab('action') // where it shows at once
    void attempt(() => taskAccess.saveRelationship(task, id, mode), { failed: t('The tasks were not linked') })
  }
  return <LinkPicker task={task} links={useTaskLinks(task)} onChoose={link} onClose={() => openLinkPicker(null)} />
}
