import { useState } from 'react'
import { nameMapsOf } from '#client/automations/editor/ruleDraft.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { RealTrial } from '#client/automations/trial/RealTrial.tsx'
import type { TriedRule } from '#common/automations/trial/functions.ts'

interface TaskTrialProps {
  rule: TriedRule
  editing: RuleEditing
  isReady: boolean
  sampleTask?: { id: string; title?: string }
}

/** The same with a task that there is. It stays as it is. */
export function TaskTrial({ rule, editing, isReady, sampleTask }: TaskTrialProps) {
  const t = useText()
  const [task, setTask] = useState(sampleTask)
  const { scope_type, scope_id } = rule
  return (
    <RealTrial
      rule={rule}
      names={nameMapsOf(editing.choices)}
      isReady={isReady}
      title={t('Try it with one of your tasks')}
      isOpen={!!sampleTask}
      sample={task && { sample_task_id: task.id }}
    >
      <AutomationLocationPicker
        kind="task"
        label={t('Choose a task')}
        value={task?.id ?? ''}
        selectedLabel={task?.title}
        workspaceId={editing.choices.workspaceId}
        scopeSpaceId={(scope_type === 'SPACE' && scope_id) || undefined}
        scopeListId={(scope_type === 'LIST' && scope_id) || undefined}
        onSelect={({ taskId, task }) => setTask(taskId ? { id: taskId, title: task?.title ?? '' } : undefined)}
      />
    </RealTrial>
  )
}
