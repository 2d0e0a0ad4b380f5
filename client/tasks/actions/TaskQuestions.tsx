import { useReadOnlyLists } from '#client/sharing/shared/useReadOnlyLists.ts'
import { useText } from '#client/tasks/actions/copy.ts'
import { askAboutTask, type TaskQuestion } from '#client/tasks/actions/taskQuestions.ts'
import { tellOfTask } from '#client/tasks/actions/tellOfTask.tsx'
import { useEndOfSeries } from '#client/tasks/actions/useEndOfSeries.ts'
import { duplicateTask, mergeTasks } from '#client/tasks/data.ts'
import { moveTaskTo } from '#client/tasks/shared/moveTaskTo.tsx'
import { DestinationPicker } from '#client/ui/destination/DestinationPicker.tsx'
import type { DestinationChoice } from '#client/ui/destination/destinations.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isTaskLeft } from '#common/tasks/taskStatusState.ts'

interface QuestionProps {
  task: RecordOf<'Task'>
  onClose: () => void
}

export default function TaskQuestions({ asks, ...props }: TaskQuestion & QuestionProps) {
  if (asks === 'where it goes') return <Destination {...props} />
  if (asks === 'where it is copied') return <CopyDestination {...props} />
  return asks === 'what it goes into' ? <MergeTarget {...props} /> : <SubtaskCopies {...props} />
}

function Destination({ task, onClose }: QuestionProps) {
  const t = useText()
  const excludedListIds = useReadOnlyLists(task.workspace_id ?? undefined)
  async function move({ listId, taskId }: DestinationChoice) {
    const parentId = taskId ?? null
    if (!listId || (listId === task.list_id && parentId === (task.parent_task_id ?? null))) return
    const more = await moveTaskTo(task.id, { workspaceId: task.workspace_id ?? '', listId, parentId })
    toast({ title: t('Task moved'), ...more })
  }
  return (
    <DestinationPicker
      open
      onOpenChange={onClose}
      mode="list"
      listKind="task"
      excludedListIds={excludedListIds}
      movedTaskId={task.id}
      workspaceId={task.workspace_id ?? undefined}
      title={t('Move {0}', task.title)}
      description={
        task.personal_list
          ? t('Whoever can open the list sees this task then, and it cannot go back to your own.')
          : undefined
      }
      confirmLabel={t('Move')}
      onConfirm={move}
    />
  )
}

function CopyDestination({ task, onClose }: QuestionProps) {
  const t = useText()
  const closed = useReadOnlyLists(task.workspace_id ?? undefined)
  async function copy({ listId }: DestinationChoice) {
    if (!listId) return
    if (task.subtask_count) return askAboutTask({ asks: 'whether subtasks are copied', task, copyTo: listId })
    tellOfTask(t('Task duplicated'), await duplicateTask({ task_id: task.id, with_subtasks: false, list_id: listId }))
  }
  return (
    <DestinationPicker
      open
      onOpenChange={onClose}
      mode="list"
      listKind="task"
      excludedListIds={closed}
      workspaceId={task.workspace_id ?? undefined}
      title={t('Copy to another list')}
      description={task.title}
      confirmLabel={t('Copy')}
      onConfirm={copy}
    />
  )
}

function MergeTarget({ task, onLeave, onClose }: QuestionProps & Pick<TaskQuestion, 'onLeave'>) {
  const t = useText()
  const endOfSeries = useEndOfSeries(task)
  async function merge({ taskId }: DestinationChoice) {
    if (!taskId) return
    const merged = await mergeTasks({ task_id: task.id, target_id: taskId })
    onLeave?.()
    tellOfTask(t('Tasks merged'), merged)
  }
  return (
    <DestinationPicker
      open
      onOpenChange={onClose}
      mode="task"
      listKind="task"
      withPersonal={!!task.personal_list}
      movedTaskId={task.id}
      workspaceId={task.workspace_id ?? undefined}
      title={t('Merge {0} into another task', task.title)}
      description={`${t('Its description and subtasks go into the other task, and it is archived.')} ${isTaskLeft(task) ? endOfSeries : ''}`}
      confirmLabel={t('Merge')}
      onConfirm={merge}
    />
  )
}

function SubtaskCopies({ task, copyTo, onClose }: QuestionProps & Pick<TaskQuestion, 'copyTo'>) {
  const t = useText()
  async function copy(with_subtasks: boolean) {
    tellOfTask(t('Task duplicated'), await duplicateTask({ task_id: task.id, with_subtasks, list_id: copyTo }))
  }
  return (
    <FormDialog
      title={t('Copy subtasks too?')}
      description={<bdi>{task.title}</bdi>}
      saveLabel={t('Copy with subtasks')}
      save={() => copy(true)}
      otherAction={{ label: t('Copy without subtasks'), does: () => copy(false) }}
      onClose={onClose}
      className="md:w-[560px]"
    >
      {t('This task has subtasks. Would you like to copy all of them, including nested subtasks?')}
    </FormDialog>
  )
}
