import { memo, type MouseEvent, useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDayLabel, useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isControl, taskDragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { useText } from '#client/tasks/copy.ts'
import { changeTask } from '#client/tasks/data.ts'
import { RowCell } from '#client/tasks/rows/RowCell.tsx'
import { RowPeople } from '#client/tasks/rows/RowPeople.tsx'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'
import { BlockedBadge } from '#client/tasks/shared/BlockedBadge.tsx'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskPriorities } from '#client/tasks/shared/useTaskPriorities.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import type { Patch, RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { isTaskAssignedToUser } from '#common/tasks/taskInvolvement.ts'
import { latestCommentPreview, taskFileCount } from '#common/tasks/taskListSorting.ts'
import { isTaskClosed, isTaskComplete } from '#common/tasks/taskStatusState.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

const ChoiceMenu = lazyPage(() => import('#client/tasks/editors/ChoiceMenu.tsx'), 'ChoiceMenu')
const DayPicker = lazyPage(() => import('#client/tasks/editors/DayPicker.tsx'), 'DayPicker')

interface TaskRowProps {
  task: RecordOf<'Task'>
  statuses: readonly StatusRecord[]
  /** The person's own day, such as "2024-05-01". */
  today: string
}

/** One task of a list. Each value is changed where it stands, by those who may. */
export const TaskRow = memo(function TaskRow({ task, statuses, today }: TaskRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const access = useWorkspaceAccess()
  const dayLabel = useDayLabel()
  const momentLabel = useMomentLabel()
  const priorities = useTaskPriorities(task)
  const [isRenaming, setIsRenaming] = useState(false)

  const status = findStatusOption(statuses, task) ?? { value: task.status }
  const isComplete = isTaskComplete(task, status)
  const canEdit = access.canEditTasks && !isTaskClosed(task, status)
  const canChangeStatus = access.canEditTasks || isTaskAssignedToUser(task, user ?? {})
  const due = task.due_date?.slice(0, 10) ?? null
  const files = taskFileCount(task)
  const assigned = task.assignee_emails ?? []
  const change = (patch: Patch<'Task'>) =>
    void attempt(() => changeTask(task, patch), { failed: t('Change not saved') })

  const openMenu = (x: number, y: number) =>
    openTaskMenu({ task, at: { x, y }, onRename: canEdit ? () => setIsRenaming(true) : undefined })
  const menuOpeners = {
    onContextMenu(event: MouseEvent) {
      if (isControl(event.target)) return // fields have a menu of their own
      event.preventDefault()
      openMenu(event.clientX, event.clientY)
    },
  }

  const statusLabel = localizedStatusLabel(status, language)
  const statusChoice = canChangeStatus && {
    value: status.value ?? '',
    options: statuses.map(option => ({
      value: option.value ?? '',
      look: (
        <span className="flex items-center gap-sm">
          <StatusProgressCircle status={option} aria-hidden />
          <bdi>{localizedStatusLabel(option, language)}</bdi>
        </span>
      ),
    })),
    onChange: (value: string) => change({ status: value }),
  }
  const priorityChoice = canEdit && {
    value: task.priority ?? '',
    options: priorities.map(({ value }) => ({
      value,
      look: <TaskPriorityFlag value={value} priorities={priorities} />,
    })),
    onChange: (value: string) => change({ priority: value }),
  }
  return (
    <li
      className={classNames('task-row', isComplete && 'is-complete')}
      {...taskDragSourceProps(task, access.canEditTasks)}
      {...menuOpeners}
    >
      <div className="task-row-name">
        <RowCell
          layer={ChoiceMenu}
          options={statusChoice || null}
          aria-label={`${t('Status')}: ${statusLabel}`}
          className="task-row-ring rd-touch"
        >
          <StatusProgressCircle status={status} aria-hidden />
        </RowCell>
        {isRenaming ? (
          <RowTitle
            title={task.title}
            onEnd={title => {
              setIsRenaming(false)
              if (title) change({ title })
            }}
          />
        ) : (
          <>
            <Link
              to={taskAddress(task.id)}
              dir="auto"
              className="task-row-title"
              onPointerEnter={preloadTaskDetail}
              onFocus={preloadTaskDetail}
            >
              {task.title}
            </Link>
            <BlockedBadge task={task} />
            {uniqueTagNames(task.tags)
              .slice(0, 4)
              .map(name => (
                <span key={name} className="rd-badge rd-badge--secondary task-row-tag">
                  <bdi>{name}</bdi>
                </span>
              ))}
            {canEdit && (
              <span className="task-row-tools">
                <RiridaIconButton label={t('Rename')} onClick={() => setIsRenaming(true)}>
                  <RiridaPencil size={14} />
                </RiridaIconButton>
              </span>
            )}
          </>
        )}
      </div>
      <span className="task-updated">{momentLabel(task.updated_date, today)}</span>
      <RowPeople
        emails={assigned}
        onToggle={
          canEdit
            ? (email, isSelected) =>
                change({
                  assignee_emails: isSelected ? [...assigned, email] : assigned.filter(other => other !== email),
                })
            : undefined
        }
      />
      <RowCell
        layer={DayPicker}
        options={canEdit ? { label: t('Due date'), value: due, onChange: day => change({ due_date: day }) } : null}
        aria-label={`${t('Due date')}: ${due ? dayLabel(due, today) : t('None')}`}
        className={classNames('task-due', !!due && due < today && !isComplete && 'is-late')}
      >
        {due && dayLabel(due, today)}
      </RowCell>
      <RowCell layer={ChoiceMenu} options={priorityChoice || null} aria-label={t('Priority')} className="task-priority">
        {task.priority && <TaskPriorityFlag value={task.priority} priorities={priorities} />}
      </RowCell>
      <span className="task-status">{statusLabel}</span>
      <span dir="auto" className="task-comment">
        {latestCommentPreview(task)}
      </span>
      <span className="task-files">
        {files > 0 && (
          <>
            <RiridaAttachment size={16} /> {files.toLocaleString(language)}
          </>
        )}
      </span>
      <RiridaIconButton
        label={t('More actions')}
        aria-haspopup="menu"
        className="task-row-more"
        onClick={event => {
          const { left, right, bottom } = event.currentTarget.getBoundingClientRect()
          openMenu(document.dir === 'rtl' ? right : left, bottom)
        }}
      >
        <RiridaMore size={16} />
      </RiridaIconButton>
    </li>
  )
})
