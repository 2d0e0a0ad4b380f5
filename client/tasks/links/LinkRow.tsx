import { Link } from 'react-router'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { unlinkTasks } from '#client/tasks/links/data.ts'
import { linkModes } from '#client/tasks/links/linkModes.ts'
import type { LinkedTask } from '#client/tasks/links/useTaskLinks.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { findRivalLink, LINK_MODES, type LinkMode, linkKindOf } from '#common/links/taskLinks.ts'
import { createTaskStatusResolver, isTaskComplete } from '#common/tasks/taskStatusState.ts'

interface LinkRowProps {
  link: LinkedTask
  /** All links of the open task. */
  links: readonly LinkedTask[]
}

/** One linked task, and what it is to the open one. */
export function LinkRow({ link, links }: LinkRowProps) {
  const t = useText()
  const dayLabel = useDayLabel()
  const { task, capabilities } = useTaskDetail()
  const { confirmRemoval } = useRemovalConfirmation()
  const { spaces } = usePlaces(task.workspace_id ?? undefined)
  const other = link.task
  const priorities = useTaskPriorities(other)
  const status = createTaskStatusResolver({ spaces })(other)
  const title = other.title || t('Untitled task')
  const due = other.due_date?.slice(0, 10)
  const today = useToday()
  const { icon: Icon, label } = linkModes[link.mode]
  const mode = (
    <>
      <Icon size={14} aria-hidden />
      <span className="truncate">{t(label)}</span>
    </>
  )

  const change = (next: string) =>
    void attempt(() => taskAccess.saveRelationship(task, other.id, next as LinkMode, link), {
      failed: t('The tasks were not linked'),
    })
  async function remove() {
    if (!(await confirmRemoval(title))) return
    await attempt(() => unlinkTasks({ task_id: task.id, link_id: link.id, kind: linkKindOf(link.mode) }), {
      failed: t('The link was not removed'),
    })
  }

  return (
    <li className={isTaskComplete(other, status) ? 'is-complete' : undefined}>
      {capabilities.canEdit ? (
        <ChoiceMenu
          value={link.mode}
          options={LINK_MODES.filter(each => !findRivalLink(links, other.id, each, link)).map(value => ({
            value,
            look: t(linkModes[value].label),
          }))}
          onChange={change}
        >
          <button
            type="button"
            disabled={link.isPending}
            aria-label={`${t('Kind of link')}: ${t(label)}`}
            className="task-link-mode"
          >
            {mode}
          </button>
        </ChoiceMenu>
      ) : (
        <span className="task-link-mode">{mode}</span>
      )}
      <Link to={taskAddress(other.id)} className="task-link-task">
        <StatusProgressCircle status={status} size={14} />
        <bdi className="truncate">{title}</bdi>
        {other.task_code && <bdi className="task-link-code">{other.task_code}</bdi>}
      </Link>
      {due && <span className="task-link-due">{dayLabel(due, today)}</span>}
      {other.priority && (
        <span className="task-link-priority">
          <TaskPriorityFlag value={other.priority} priorities={priorities} />
        </span>
      )}
      {capabilities.canEdit && (
        <RiridaIconButton label={t('Remove the link to {0}', title)} disabled={link.isPending} onClick={remove}>
          <RiridaClose size={14} />
        </RiridaIconButton>
      )}
    </li>
  )
}
