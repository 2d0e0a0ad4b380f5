import './TaskLinks.css'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskSection } from '#client/tasks/detail/TaskSection.tsx'
import { useText } from '#client/tasks/links/copy.ts'
import { openLinkPicker } from '#client/tasks/links/linkPicking.ts'
import { LinkRow } from '#client/tasks/links/LinkRow.tsx'
import { useTaskLinks, waitsForUnseen } from '#client/tasks/links/useTaskLinks.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** The tasks with which the open one has to do. */
export default function TaskLinks() {
  const t = useText()
  const { task, capabilities, showTab } = useTaskDetail()
  const all = useTaskLinks(task)
  const { links, error, reload } = all
  const waitsUnseen = waitsForUnseen(task, all)
  if (!capabilities.canEdit && !links.length && !error && !waitsUnseen) return

  const tools = capabilities.canEdit && (
    <RiridaIconButton
      label={t('Link a task')}
      onClick={() => openLinkPicker({ task, onLink: () => showTab('action') })}
    >
      <RiridaPlus size={16} />
    </RiridaIconButton>
  )
  return (
    <TaskSection title={t('Relationships')} count={links.length || undefined} actions={tools}>
      {error && <Notice onRetry={reload}>{t('Linked tasks could not be loaded.')}</Notice>}
      {waitsUnseen && <p className="text-muted">{t('This task waits for one that you can’t see.')}</p>}
      <ul className="task-links">
        {links.map(link => (
          <LinkRow key={`${link.mode} ${link.taskId}`} link={link} links={links} />
        ))}
      </ul>
    </TaskSection>
  )
}
