import './TaskLinks.css'
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import { BlockedBadge } from '#client/tasks/BlockedBadge.tsx'
import { useTaskCapabilities } from '#client/tasks/detail/useTaskCapabilities.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { unlinkTasks } from '#client/tasks/links/data.ts'
import { type LinkedTask, useTaskLinks, waitsForUnseen } from '#client/tasks/links/useTaskLinks.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SideSheet, SideSheetContent } from '#client/ui/kit/SideSheet.tsx'
import { TaskSearch } from '#client/ui/pickers/TaskSearch.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { findRivalLink, isTaskBlocked } from '#common/links/taskLinks.ts'
import { createTaskStatusResolver, isTaskComplete } from '#common/tasks/taskStatusState.ts'

type Task = RecordOf<'Task'>

const focusSearch = (search: HTMLElement | null) => search?.querySelector('input')?.focus()

/** What a task waits for, and what waits for it, beside the list in which it stands. */
export default function TaskDependencyPanel({ task: given, onClose }: { task: Task; onClose: () => void }) {
  const t = useText()
  const { record: task = given } = useRecord('Task', given.id)
  const { canEdit } = useTaskCapabilities(task).capabilities
  const { confirmRemoval } = useRemovalConfirmation()
  const all = useTaskLinks(task)
  const { links, error, reload } = all
  const [isAdding, setIsAdding] = useState(false)
  const waiting = links.filter(({ mode }) => mode === 'WAITING_ON')
  const blocking = links.filter(({ mode }) => mode === 'BLOCKING')
  const isTaken = ({ id }: Task) => !!findRivalLink(links, id, 'WAITING_ON')

  function add(other: Task) {
    if (isTaken(other)) return
    setIsAdding(false)
    void attempt(() => taskAccess.saveRelationship(task, other.id, 'WAITING_ON'), {
      done: { title: t('Dependency added'), description: t('This task now waits on that blocker.') },
      failed: t('Dependency failed'),
    })
  }
  async function remove({ id, task: other }: LinkedTask) {
    if (!(await confirmRemoval(other.title || t('Task dependencies')))) return
    await attempt(() => unlinkTasks({ task_id: task.id, link_id: id, kind: 'Dependency' }), {
      failed: t('The link was not removed'),
    })
  }

  return (
    <SideSheet open onOpenChange={isOpen => isOpen || onClose()}>
      <SideSheetContent className="task-dependencies">
        <DialogHeader>
          <DialogTitle className="flex items-center gap-sm">
            {t('Task dependencies')}
            <BlockedBadge task={task} />
          </DialogTitle>
          <DialogDescription>
            <bdi>{task.title}</bdi>
          </DialogDescription>
        </DialogHeader>
        {isTaskBlocked(task) && task.due_date && (
          <Notice className="mt-md">{t('This task is waiting on another task; its due date may be at risk.')}</Notice>
        )}
        {error && (
          <Notice className="mt-md" onRetry={reload}>
            {t('Linked tasks could not be loaded.')}
          </Notice>
        )}
        <Dependencies
          title={t('Waiting on')}
          explanation={t('This task waits until the tasks below are completed.')}
          empty={
            error
              ? undefined
              : waitsForUnseen(task, all)
                ? t('This task waits for one that you can’t see.')
                : t('This task is not waiting on another task.')
          }
          links={waiting}
          onRemove={canEdit ? link => void remove(link) : undefined}
          onLeave={onClose}
        >
          {canEdit && !isAdding && (
            <Button variant="outline" size="sm" onClick={() => setIsAdding(true)}>
              <RiridaPlus size={16} />
              {t('Add a task this task is waiting on')}
            </Button>
          )}
          {isAdding && (
            <div ref={focusSearch}>
              <TaskSearch
                label={t('Add a task this task is waiting on')}
                placeholder={t('Search by task number or title...')}
                workspaceId={task.workspace_id}
                leaveOut={[task.id]}
                noteOn={other => (isTaken(other) ? t('Already linked') : undefined)}
                onChoose={add}
              />
            </div>
          )}
        </Dependencies>
        <Dependencies
          title={t('Blocking')}
          explanation={t('The tasks below wait until this task is completed.')}
          empty={error ? undefined : t('This task is not blocking another task.')}
          links={blocking}
          onLeave={onClose}
        />
      </SideSheetContent>
    </SideSheet>
  )
}

interface DependenciesProps {
  title: string
  explanation: string
  /** What to say where there are none, if that is known. */
  empty: string | undefined
  links: readonly LinkedTask[]
  onRemove?: (link: LinkedTask) => void
  /** Somebody goes to one of the tasks. */
  onLeave: () => void
  children?: ReactNode
}

function Dependencies({ title, explanation, empty, links, onRemove, onLeave, children }: DependenciesProps) {
  const t = useText()
  const { spaces } = usePlaces(links[0]?.task.workspace_id ?? undefined)
  const statusOf = createTaskStatusResolver({ spaces })
  return (
    <section aria-label={title}>
      <h3>
        {title} {(links.length > 0 || empty) && <BadgeNumber>{links.length}</BadgeNumber>}
      </h3>
      <p className="text-muted">{(!links.length && empty) || explanation}</p>
      {links.length > 0 && (
        <ul className="task-links">
          {links.map(link => {
            const { id, task, isPending } = link
            const name = task.title || t('Untitled task')
            const status = statusOf(task)
            return (
              <li key={id}>
                <Link to={taskAddress(task.id)} className="task-link-task" onClick={onLeave}>
                  <span dir="ltr" className="flex-none type-caption text-muted">
                    #{task.task_number}
                  </span>
                  <bdi className="truncate">{name}</bdi>
                </Link>
                {link.mode === 'WAITING_ON' && !isTaskComplete(task, status) && <StatusPill status={status} />}
                {onRemove && (
                  <RiridaIconButton
                    label={`${t('Remove dependency')}: ${name}`}
                    disabled={isPending}
                    onClick={() => onRemove(link)}
                  >
                    <RiridaClose size={14} />
                  </RiridaIconButton>
                )}
              </li>
            )
          })}
        </ul>
      )}
      {children}
    </section>
  )
}
