import type { ReactNode } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { askAboutTask, openRepeat, openTaskField } from '#client/tasks/actions/taskQuestions.ts'
import { useTaskActions } from '#client/tasks/actions/useTaskActions.tsx'
import { openTaskDependencies } from '#client/tasks/links/linkPicking.ts'
import { listFields, openCustomFieldManager } from '#client/tasks/shared/openCustomFieldManager.ts'
import { openReminder } from '#client/tasks/shared/openReminder.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaBellPlus } from '#client/ui/icons/RiridaBellPlus.ts'
import { RiridaCode } from '#client/ui/icons/RiridaCode.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaCopyPlus } from '#client/ui/icons/RiridaCopyPlus.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaRepeat } from '#client/ui/icons/RiridaRepeat.ts'
import { RiridaShapes } from '#client/ui/icons/RiridaShapes.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaTable } from '#client/ui/icons/RiridaTable.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import {
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

interface TaskActionsProps {
  task: RecordOf<'Task'>
  can: TaskCapabilities
  /** Where the title can be changed in place. */
  onRename?: () => void
  /** Where subtasks can be written below it. */
  onAddSubtask?: () => void
  /** Where in the window a list has opened the menu. What an open task shows by itself is offered there too. */
  at?: { x: number; y: number }
  /** The task is about to go from where it shows. */
  onLeave?: () => void
  /** Further items. */
  children?: ReactNode
}

/** The items of every menu of a task. */
export function TaskActions({ task, can, onRename, onAddSubtask, at, onLeave, children }: TaskActionsProps) {
  const t = useText()
  const { canManageCustomFields } = useWorkspaceAccess()
  const { record: list } = useRecord('List', at && canManageCustomFields && !task.personal_list ? task.list_id : null)
  const actions = useTaskActions(task, onLeave)
  return (
    <>
      {onRename && can.canEdit && <Action icon={RiridaPencil} label={t('Rename')} onSelect={onRename} />}
      {onAddSubtask && can.canEdit && <Action icon={RiridaListTree} label={t('Add subtask')} onSelect={onAddSubtask} />}
      {at && can.canEdit && (
        <>
          <Action
            icon={RiridaUserPlus}
            label={t('Assignees…')}
            onSelect={() => openTaskField({ task, field: 'assignee_emails', at })}
          />
          <Action
            icon={RiridaShapes}
            label={t('Task type…')}
            onSelect={() => openTaskField({ task, field: 'task_type', at })}
          />
        </>
      )}
      {at && (
        <>
          <Action icon={RiridaHourglass} label={t('Dependencies…')} onSelect={() => openTaskDependencies({ task })} />
          <DropdownMenuSeparator />
        </>
      )}
      <Action icon={RiridaLink} label={t('Copy link')} onSelect={actions.copyLink} />
      {task.task_code && (
        <Action icon={RiridaCode} label={t('Copy ID')} onSelect={() => actions.copyCode(task.task_code!)} />
      )}
      {can.canFollow && (
        <Action
          icon={actions.isFollowing ? RiridaBellOff : RiridaBellPlus}
          label={actions.isFollowing ? t('Unfollow') : t('Follow')}
          onSelect={actions.toggleFollowing}
        />
      )}
      <Action icon={RiridaNotifications} label={t('Remind me')} onSelect={() => openReminder({ taskId: task.id })} />
      {can.canEdit && <Action icon={RiridaRepeat} label={t('Repeat task')} onSelect={() => openRepeat({ task })} />}
      {can.canShare && <Action icon={RiridaShare} label={t('Share')} onSelect={() => openSharing('Task', task)} />}
      {children}
      {can.canArchive && (
        <>
          <DropdownMenuSeparator />
          <Action icon={RiridaCopy} label={t('Duplicate')} onSelect={actions.duplicate} />
          {can.canEdit && (
            <Action
              icon={RiridaFolderInput}
              label={t('Move…')}
              onSelect={() => askAboutTask({ asks: 'where it goes', task })}
            />
          )}
          <DropdownMenuSub>
            <DropdownMenuSubTrigger>
              <RiridaMore size={16} />
              {t('More')}
            </DropdownMenuSubTrigger>
            <DropdownMenuSubContent>
              <Action
                icon={RiridaCopyPlus}
                label={t('Copy to another list…')}
                onSelect={() => askAboutTask({ asks: 'where it is copied', task })}
              />
              <Action
                icon={RiridaGitMerge}
                label={t('Merge into another task…')}
                onSelect={() => askAboutTask({ asks: 'what it goes into', task })}
              />
              {list && (
                <Action
                  icon={RiridaTable}
                  label={t('Add column')}
                  onSelect={() => openCustomFieldManager({ ...listFields(list), isAdding: true })}
                />
              )}
            </DropdownMenuSubContent>
          </DropdownMenuSub>
        </>
      )}
      {(can.canArchive || can.canDelete) && <DropdownMenuSeparator />}
      {can.canArchive && !task.is_archived && (
        <Action icon={RiridaArchive} label={t('Archive')} onSelect={actions.archive} />
      )}
      {can.canDelete && <Action icon={RiridaTrash} label={t('Delete')} tone="danger" onSelect={actions.remove} />}
    </>
  )
}

interface ActionProps {
  icon: RiridaIcon
  label: string
  tone?: 'danger'
  onSelect: () => unknown
}

const Action = ({ icon: Icon, label, onSelect, ...item }: ActionProps) => (
  <DropdownMenuItem onSelect={() => void onSelect()} {...item}>
    <Icon size={16} />
    {label}
  </DropdownMenuItem>
)
