import { useState } from 'react'
import { nameMapsOf } from '#client/automations/editor/ruleDraft.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { useRuleTest } from '#client/automations/trial/useRuleTest.ts'
import { Button } from '#client/ui/kit/Button.tsx'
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
  const { result, error, isBusy, test } = useRuleTest(rule, { sample_task_id: task?.id })
  const { scope_type, scope_id } = rule
  return (
    <details className="trial-task" open={!!sampleTask}>
      <summary>{t('Try it with one of your tasks')}</summary>
      <div className="flex items-center gap-sm">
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
        <Button type="button" variant="outline" disabled={!isReady || !task} busy={isBusy} onClick={() => void test()}>
          {t('Test')}
        </Button>
      </div>
      {error && <p role="alert">{error}</p>}
      {result && <TestResult result={result} names={nameMapsOf(editing.choices)} />}
    </details>
  )
}
