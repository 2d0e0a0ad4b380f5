/*
 * Lays out the short facts of the open task as rows of a description list, each with its own
 * editor. Priority and type are edited right here and saved through `saveTaskPatch`, while status,
 * assignees, dates and tags have components that read the same task context themselves. Rows
 * marked `isSpare` belong to the full view, and one stored preference switches between brief and
 * full for the whole list. The button for that switch is handed to the `TaskFields` slot as
 * `tools`, so it shows only where that slot renders it.
 */
import { usePreference } from '#client/core/device/usePreference.ts'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { TaskAssignees } from '#client/tasks/detail/TaskAssignees.tsx'
import { TaskChoice } from '#client/tasks/detail/TaskChoice.tsx'
import { TaskDay } from '#client/tasks/detail/TaskDay.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskLabels } from '#client/tasks/detail/TaskLabels.tsx'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { TaskStatus } from '#client/tasks/detail/TaskStatus.tsx'
import { useTaskWorkflowItems } from '#client/tasks/detail/useTaskWorkflowItems.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import { sameTaskType } from '#common/tasks/types/taskTypes.ts'

/** What a task says of itself in short: each value is changed where it stands. */
export function TaskProperties() {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  // Only a stored `true` counts as full, so a missing or odd value gives the brief list.
  const [showsAll, change] = usePreference('ririda:all-task-properties', stored => stored === true)
  const types = useTaskTypes(task.workspace_id)
  const priorities = useTaskPriorities(task)
  const { editPriorities } = useTaskWorkflowItems()
  // `|| undefined` makes React drop the attribute. A plain `false` would be written as
  // `data-brief="false"`, which a `[data-brief]` selector still matches. Spare rows are rendered
  // in both views and merely marked: a task without a start date marks that row, and setting a
  // date takes the mark away. Clearing the priority saves `null`, while the empty string only
  // tells the menu that nothing is chosen.
  return (
    <dl className="task-properties" data-brief={!showsAll || undefined}>
      <TaskProperty label={t('Status')}>
        <TaskStatus />
      </TaskProperty>
      <TaskProperty label={t('Priority')}>
        <TaskChoice
          label={t('Priority')}
          canChange={capabilities.canEdit}
          value={task.priority ?? ''}
          options={priorities.map(({ value }) => ({
            value,
            look: <TaskPriorityFlag value={value} priorities={priorities} />,
          }))}
          onChange={value => saveTaskPatch({ priority: value })}
          onClear={() => saveTaskPatch({ priority: null })}
          more={editPriorities}
        >
          {task.priority && <TaskPriorityFlag value={task.priority} priorities={priorities} />}
        </TaskChoice>
      </TaskProperty>
      <TaskProperty label={t('Assignees')}>
        <TaskAssignees />
      </TaskProperty>
      <TaskProperty label={t('Due date')}>
        <TaskDay label={t('Due date')} field="due_date" />
      </TaskProperty>
      <TaskProperty label={t('Tags')}>
        <TaskLabels />
      </TaskProperty>
      <TaskProperty label={t('Start date')} isSpare={!task.start_date}>
        <TaskDay label={t('Start date')} field="start_date" />
      </TaskProperty>
      <TaskProperty label={t('Type')} isSpare={sameTaskType(task.task_type, 'task')}>
        <TaskChoice
          label={t('Type')}
          canChange={capabilities.canEdit}
          value={types.valueOf(task.task_type)}
          options={types.options}
          onChange={task_type => saveTaskPatch({ task_type })}
        >
          {types.labelOf(task.task_type)}
        </TaskChoice>
      </TaskProperty>
      <Slot name="TaskProperties" with={{}} />
      <Slot
        name="TaskFields"
        with={{
          tools: (
            <Button variant="ghost" size="sm" aria-expanded={showsAll} onClick={() => change(all => !all)}>
              {showsAll ? t('Fewer properties') : t('All properties')}
            </Button>
          ),
        }}
      />
    </dl>
  )
}
