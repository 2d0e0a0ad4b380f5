import type { ReactNode } from 'react'
import { useText } from '#client/automations/editor/copy.ts'
import { ParameterInput } from '#client/automations/editor/ParameterInput.tsx'
import { RelativeDateEditor } from '#client/automations/editor/RelativeDateEditor.tsx'
import { type ActionPlace, useRuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { isFree, parametersOf, stepOf } from '#common/automations/catalogue/actions.ts'
import { AI_ANSWER_VARIABLE } from '#common/automations/catalogue/variables.ts'
import { withActionDefaults } from '#common/automations/model/actionDefaults.ts'
import { earlierTasks, nameOfMade } from '#common/automations/model/earlierTasks.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'

interface ActionEditorProps {
  action: AutomationAction
  place: ActionPlace
  onChange: (action: AutomationAction) => void
}

/** What a step needs to know, as words that read on after its name. */
export function ActionParameterEditor({ action, onChange }: Omit<ActionEditorProps, 'place'>): ReactNode {
  const { statusOptions } = useRuleEditing()
  // What nobody has said yet shows as it would be saved.
  const [shown = action] = withActionDefaults([action], statusOptions)
  const change = (patch: Record<string, unknown>) => onChange({ ...action, params: { ...action.params, ...patch } })
  if (action.type === 'set_date_relative')
    return <RelativeDateEditor hasTarget value={shown.params} onChange={date => change({ ...date })} />
  return parametersOf(action.type).map(
    ([name, parameter]) =>
      !parameter.isExtra &&
      (parameter.isWanted?.(shown.params) ?? true) && (
        <ParameterInput key={name} action={shown} name={name} parameter={parameter} onChange={change} />
      ),
  )
}

/** On which task a step works, below its words. Nothing where that goes without saying. */
export function ActionTaskEditor({ action, place, onChange }: ActionEditorProps): ReactNode {
  const { type } = action
  const { taskContext } = place
  const t = useText()
  const task = stepOf(type)?.task
  const isParentTask = task === 'inside'
  const goesWithoutSaying = isFree(type) || taskContext?.kind === 'trigger'
  const props = { action, place, onChange }
  return (
    <>
      {type === 'run_ai' && (
        <p className="rule-note">{t('The texts of later steps can use the answer: {0}', AI_ANSWER_VARIABLE)}</p>
      )}
      {isParentTask && <ParentTask {...props} />}
      {!isParentTask && !goesWithoutSaying && (
        <p className="rule-note">
          <b>{t('Target task:')}</b> <UsedTask context={taskContext} />
        </p>
      )}
      {taskContext && task === 'chosen' && <TargetTask {...props} />}
    </>
  )
}

function UsedTask({ context }: { context: TaskContext | undefined }) {
  const t = useText()
  switch (context?.kind) {
    case 'trigger':
      return t('The task that triggered this automation.')
    case 'manual':
      return t('The task you select when choosing Run now.')
    case 'created':
      return context.title
        ? t('The task created in an earlier step: {0}', context.title)
        : t('The task created in an earlier step.')
    case 'branch':
      return t('The task created by the chosen branch.')
    default:
      return t('Create a task in an earlier step first.')
  }
}

/** In which task something is created. */
function ParentTask({ action, place: { taskContext }, onChange }: ActionEditorProps) {
  const t = useText()
  const { choices } = useRuleEditing()
  const { parentTaskId, parentTaskName, parentTaskSelection } = action.params as Record<string, string | undefined>
  const change = (patch: object) => onChange({ ...action, params: { ...action.params, ...patch } })
  const selection = parentTaskId || parentTaskSelection === 'specific' ? 'specific' : 'context'
  const ofContext = {
    trigger: t('The task that triggered this automation'),
    manual: t('The task selected for Run now'),
    created: t('The task created in an earlier step'),
    branch: t('The task created in an earlier step'),
  }
  return (
    <div className="rule-note">
      <b>{t('Parent task')} *</b>
      {taskContext && (
        <AutomationChoice
          look="fact"
          label={t('Parent task source')}
          value={selection}
          options={[
            { value: 'context', label: ofContext[taskContext.kind] },
            { value: 'specific', label: t('Choose a specific task') },
          ]}
          onChange={parentTaskSelection => change({ parentTaskSelection, parentTaskId: '', parentTaskName: '' })}
        />
      )}
      {(!taskContext || selection === 'specific') && (
        <AutomationLocationPicker
          look="word"
          kind="task"
          label={t('Choose parent task')}
          value={parentTaskId ?? ''}
          selectedLabel={parentTaskName}
          workspaceId={choices.workspaceId}
          onSelect={({ taskId, task }) =>
            change({
              parentTaskId: taskId,
              parentTaskName: task?.title || task?.name || '',
              parentTaskSelection: 'specific',
            })
          }
        />
      )}
    </div>
  )
}

/** Another task than the usual one. */
function TargetTask({ action, place: { path, taskContext }, onChange }: ActionEditorProps) {
  const t = useText()
  const { choices, draft } = useRuleEditing()
  const { taskTarget = 'current', targetTaskId, targetTaskName } = action.params as Record<string, string | undefined>
  const change = (patch: object) => onChange({ ...action, params: { ...action.params, ...patch } })
  const earlier = earlierTasks(draft.actions_json, path)
  const hasEventTask = draft.trigger.eventType.startsWith('task.')
  const offersEvent = hasEventTask && (taskContext?.kind === 'created' || taskTarget === 'event')
  return (
    <details className="rule-more" open={taskTarget !== 'current'}>
      <summary>{t('Target task')}</summary>
      <AutomationChoice
        look="fact"
        label={t('Target task')}
        value={taskTarget === 'made' ? (targetTaskId ?? '') : taskTarget}
        options={[
          { value: 'current', label: t('Current task') },
          ...earlier.map(step => ({ value: step.id ?? '', label: nameOfMade(step) || '…' })),
          ...(offersEvent ? [{ value: 'event', label: t('Triggering task') }] : []),
          { value: 'parent', label: t('Parent task') },
          { value: 'specific', label: t('Choose a specific task') },
        ]}
        onChange={taskTarget => {
          const step = earlier.find(({ id }) => id === taskTarget)
          change(
            step
              ? { taskTarget: 'made', targetTaskId: taskTarget, targetTaskName: nameOfMade(step) }
              : { taskTarget, targetTaskId: '', targetTaskName: '' },
          )
        }}
      />
      {taskTarget === 'specific' && (
        <AutomationLocationPicker
          look="word"
          kind="task"
          label={t('Choose the target task.')}
          value={targetTaskId ?? ''}
          selectedLabel={targetTaskName}
          workspaceId={choices.workspaceId}
          onSelect={({ taskId, task }) =>
            change({ targetTaskId: taskId, targetTaskName: task?.title || task?.name || '' })
          }
        />
      )}
    </details>
  )
}
