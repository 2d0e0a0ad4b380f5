import { automateTask } from '#client/automations/shared/automateTask.ts'
import { useHasService } from '#client/core/access/useHasService.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { openSharing } from '#client/sharing/shared/openSharing.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { askAboutTask, openRepeat, openTaskField, type TaskSurroundings } from '#client/tasks/actions/taskQuestions.ts'
import { useTaskEffects } from '#client/tasks/actions/useTaskEffects.tsx'
import { openTaskDependencies } from '#client/tasks/links/linkPicking.ts'
import { useTaskViewPreferences } from '#client/tasks/list/useTaskViewPreferences.ts'
import { openReminder } from '#client/tasks/openReminder.ts'
import { listFields, openCustomFieldManager } from '#client/tasks/shared/openCustomFieldManager.ts'
import { openTaskTemplate } from '#client/templates/shared/openTaskTemplate.ts'
import { startTimerOn } from '#client/time/shared/startTimerOn.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { isOfPartner, useShellContext } from '#client/ui/frame/ShellContext.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaBellPlus } from '#client/ui/icons/RiridaBellPlus.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaCode } from '#client/ui/icons/RiridaCode.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaCopyPlus } from '#client/ui/icons/RiridaCopyPlus.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'
import { RiridaGitMerge } from '#client/ui/icons/RiridaGitMerge.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaRepeat } from '#client/ui/icons/RiridaRepeat.ts'
import { RiridaShapes } from '#client/ui/icons/RiridaShapes.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaTable } from '#client/ui/icons/RiridaTable.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaUserPlus } from '#client/ui/icons/RiridaUserPlus.ts'
import { RiridaZap } from '#client/ui/icons/RiridaZap.ts'
import { canOpenTaskAutomation } from '#common/access/workspaceAccess.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'

export interface TaskAction {
  id: string
  icon: RiridaIcon
  label: string
  tone?: 'danger'
  /** What it does, or the actions that lie behind it. */
  does: (() => unknown) | TaskAction[]
}

type Maybe<Value> = Value | false | undefined
const present = <Value>(values: Maybe<Value>[]) => values.filter(value => !!value) as Value[]

/** All that this person can do with a task as a whole, in the groups in which menus show it. */
export function useTaskActions(
  task: RecordOf<'Task'>,
  can: TaskCapabilities,
  { onRename, onAddSubtask, at, columnScope, onLeave }: TaskSurroundings,
): TaskAction[][] {
  const t = useText()
  const access = useWorkspaceAccess()
  const takesMail = useHasService('mail_host')
  const { canEditTasks, canManageCustomFields } = access
  /** Hours and rules are those of one's own workspace. */
  const isHere = task.workspace_id === getActiveWorkspaceId()
  const isVisitor = isOfPartner(useShellContext(), task.workspace_id)
  const { record: list } = useRecord('List', columnScope && canManageCustomFields ? task.list_id : null)
  const [{ visibleFields }, changePreferences] = useTaskViewPreferences(columnScope ?? '')
  const { isFollowing, ...effects } = useTaskEffects(task, onLeave)
  const { canEdit, canArchive } = can
  const code = task.task_code

  function addColumn() {
    if (!canManageCustomFields)
      toast({
        variant: 'destructive',
        title: t('Access required'),
        description: t('Your role cannot create custom fields.'),
      })
    else if (list)
      openCustomFieldManager({
        ...listFields(list),
        isAdding: true,
        onAdd: id => changePreferences({ visibleFields: [...visibleFields, `custom:${id}`] }),
      })
  }
  const rare = present<TaskAction>([
    {
      id: 'add-to',
      icon: RiridaCopyPlus,
      label: t('Copy to another list…'),
      does: () => askAboutTask({ asks: 'where it is copied', task }),
    },
    {
      id: 'merge',
      icon: RiridaGitMerge,
      label: t('Merge into another task…'),
      does: () => askAboutTask({ asks: 'what it goes into', task, onLeave }),
    },
    canEditTasks &&
      !isVisitor && {
        id: 'save-as-template',
        icon: RiridaTemplates,
        label: t('Save as template'),
        does: () => openTaskTemplate({ task }),
      },
    !!columnScope &&
      (!!list || !canManageCustomFields) && {
        id: 'add-column',
        icon: RiridaTable,
        label: t('Add column'),
        does: addColumn,
      },
  ])
  const groups: Maybe<TaskAction>[][] = [
    [
      canEdit && onRename && { id: 'rename', icon: RiridaPencil, label: t('Rename'), does: onRename },
      canEdit &&
        onAddSubtask && { id: 'add-subtask', icon: RiridaListTree, label: t('Add subtask'), does: onAddSubtask },
      canEdit &&
        at && {
          id: 'assign',
          icon: RiridaUserPlus,
          label: t('Assignees…'),
          does: () => openTaskField({ task, field: 'assignee_emails', at }),
        },
      canEdit &&
        at && {
          id: 'task-type',
          icon: RiridaShapes,
          label: t('Task type…'),
          does: () => openTaskField({ task, field: 'task_type', at }),
        },
      at && {
        id: 'dependencies',
        icon: RiridaHourglass,
        label: t('Dependencies…'),
        does: () => openTaskDependencies({ task }),
      },
    ],
    [
      { id: 'copy-link', icon: RiridaLink, label: t('Copy link'), does: effects.copyLink },
      !!code && { id: 'copy-id', icon: RiridaCode, label: t('Copy ID'), does: () => effects.copyCode(code) },
      takesMail &&
        can.canComment && { id: 'send-email', icon: RiridaMail, label: t('Email to task'), does: effects.writeMail },
      can.canFollow && {
        id: 'follow',
        icon: isFollowing ? RiridaBellOff : RiridaBellPlus,
        label: isFollowing ? t('Unfollow') : t('Follow'),
        does: effects.toggleFollowing,
      },
      {
        id: 'reminder',
        icon: RiridaNotifications,
        label: t('Remind me'),
        does: () => openReminder({ taskId: task.id }),
      },
      !task.is_completed &&
        can.canLogTime &&
        isHere && {
          id: 'start-timer',
          icon: RiridaClock,
          label: t('Start timer'),
          does: () => startTimerOn(task.id),
        },
      canEdit && { id: 'repeat', icon: RiridaRepeat, label: t('Repeat task'), does: () => openRepeat({ task }) },
      canEdit &&
        !task.personal_list &&
        isHere &&
        canOpenTaskAutomation(access) && {
          id: 'automate',
          icon: RiridaZap,
          label: t('Automate'),
          does: () => automateTask(task),
        },
      can.canShare &&
        !isVisitor &&
        !task.personal_list && {
          id: 'share',
          icon: RiridaShare,
          label: t('Share'),
          does: () => openSharing('Task', task),
        },
    ],
    canArchive
      ? [
          { id: 'duplicate', icon: RiridaCopy, label: t('Duplicate'), does: effects.duplicate },
          canEdit && {
            id: 'move',
            icon: RiridaFolderInput,
            label: t('Move…'),
            does: () => askAboutTask({ asks: 'where it goes', task }),
          },
          { id: 'more', icon: RiridaMore, label: t('More'), does: rare },
        ]
      : [],
    [
      canArchive &&
        !task.is_archived && { id: 'archive', icon: RiridaArchive, label: t('Archive'), does: effects.archive },
      // Whoever may do the rest would look for it, and is told why not.
      (can.canDelete || canArchive) && {
        id: 'delete',
        icon: RiridaTrash,
        label: t('Delete'),
        tone: 'danger',
        does: can.canDelete ? effects.remove : effects.refuseDeletion,
      },
    ],
  ]
  return groups.map(present).filter(group => group.length > 0)
}
