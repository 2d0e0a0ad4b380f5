import { useState } from 'react'
import { Link } from 'react-router'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useTasksById } from '#client/core/tasks/useTasksById.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { linkDocToTask } from '#client/documents/docs/data.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The tasks to which a document belongs, as far as the person sees them. */
export function LinkedTasks({ doc, mayEdit }: { doc: RecordOf<'Doc'>; mayEdit: boolean }) {
  const t = useText()
  const workspaceId = doc.workspace_id ?? undefined
  const { records: links } = useRecords('DocTaskLink', { query: { doc_id: doc.id }, limit: 100 })
  const { records: tasks } = useTasksById(
    links.map(({ task_id }) => task_id),
    workspaceId,
  )
  const [isOpen, setIsOpen] = useState(false)
  if (!mayEdit && !tasks.length) return null

  async function link({ id: task_id, task_number = 0 }: RecordOf<'Task'>) {
    setIsOpen(false)
    await attempt(() => linkDocToTask({ doc_id: doc.id, task_number, task_id }), {
      failed: t('Failed to link task'),
      done: t('Task linked'),
    })
  }
  const unlink = (task: string) =>
    attempt(
      () => Promise.all(links.flatMap(({ id, task_id }) => (task_id === task ? entities.DocTaskLink.delete(id) : []))),
      { failed: t('The task is still linked') },
    )
  return (
    <ul aria-label={t('Linked tasks')} className="doc-tasks">
      {tasks.map(({ id, title }) => (
        <li key={id} className="doc-task">
          <Link to={taskAddress(id)}>
            <RiridaTasks size={14} aria-hidden />
            <bdi>{title}</bdi>
          </Link>
          {mayEdit && (
            <RiridaIconButton label={t('Remove link to {0}', title)} onClick={() => void unlink(id)}>
              <RiridaClose size={12} />
            </RiridaIconButton>
          )}
        </li>
      ))}
      {mayEdit && (
        <li>
          <Popover open={isOpen} onOpenChange={setIsOpen}>
            <PopoverTrigger>
              <Button variant="ghost" size="sm" className="doc-page-button">
                <RiridaPlus size={14} />
                {t('Link task')}
              </Button>
            </PopoverTrigger>
            <PopoverContent aria-label={t('Link task')} className="doc-task-search">
              <TaskSearch
                label={t('Link task')}
                workspaceId={workspaceId}
                leaveOut={tasks.map(({ id }) => id)}
                onChoose={task => void link(task)}
              />
            </PopoverContent>
          </Popover>
        </li>
      )}
    </ul>
  )
}
