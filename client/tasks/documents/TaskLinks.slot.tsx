import './documents.css'
import { useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { DocSearch } from '#client/documents/shared/DocSearch.tsx'
import { useDocsOfTask } from '#client/documents/shared/useDocsOfTask.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskSection } from '#client/tasks/detail/TaskSection.tsx'
import { useText } from '#client/tasks/documents/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** The documents that belong to the open task. */
export default function TaskDocuments() {
  const t = useText()
  const { task, capabilities } = useTaskDetail()
  const { docs, error, reload, link, unlink } = useDocsOfTask(task)
  const [isOpen, setIsOpen] = useState(false)
  const mayLink = capabilities.canEdit && !!task.task_number
  if (!mayLink && !docs.length && !error) return null

  const tools = mayLink && (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <RiridaIconButton label={t('Link a document')}>
          <RiridaPlus size={16} />
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={t('Link a document')} className="task-document-search">
        <DocSearch
          label={t('Link a document')}
          workspaceId={task.workspace_id ?? undefined}
          leaveOut={docs.map(({ id }) => id)}
          onChoose={({ id }) => {
            setIsOpen(false)
            void attempt(() => link(id), { failed: t('The document was not linked') })
          }}
        />
      </PopoverContent>
    </Popover>
  )
  return (
    <TaskSection title={t('Documents')} count={docs.length || undefined} actions={tools}>
      {error && <Notice onRetry={reload}>{t('The documents could not be loaded.')}</Notice>}
      <ul className="task-documents">
        {docs.map(({ id, title }) => (
          <li key={id}>
            <Link to={createPageUrl('Docs', { workspace: task.workspace_id, doc_id: id })}>
              <RiridaDocs size={16} aria-hidden />
              <bdi className="truncate">{title}</bdi>
            </Link>
            {mayLink && (
              <RiridaIconButton
                label={t('Remove link to {0}', title)}
                onClick={() => void attempt(() => unlink(id), { failed: t('The document is still linked') })}
              >
                <RiridaClose size={14} />
              </RiridaIconButton>
            )}
          </li>
        ))}
      </ul>
    </TaskSection>
  )
}
