import { SprintSelect } from '#client/sprints/shared/SprintSelect.tsx'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/sections/sprint/copy.ts'
import { applySprintToDraft } from '#common/sprints/scrumRules.ts'

interface SprintRowProps {
  task: NewTask
  spaceId: string
  onChange: (patch: Partial<NewTask>) => void
}

/** The sprint of a new task, which also gives it its dates. */
export default function SprintRow({ task, spaceId, onChange }: SprintRowProps) {
  const t = useText()
  return (
    <TaskProperty label={t('Sprint')}>
      <SprintSelect
        isInPlace
        workspaceId={task.workspace_id}
        spaceId={spaceId}
        value={task.sprint_id}
        onChange={sprint => {
          const { sprint_id, sprint_date_defaults, start_date, due_date } = applySprintToDraft(task, sprint)
          onChange({ sprint_id, sprint_date_defaults, start_date: start_date || null, due_date: due_date || null })
        }}
      />
    </TaskProperty>
  )
}
