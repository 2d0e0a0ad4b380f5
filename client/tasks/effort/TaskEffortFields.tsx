import './effort.css'
import { TaskProperty } from '#client/tasks/detail/TaskProperty.tsx'
import { useText } from '#client/tasks/effort/copy.ts'
import { TaskDurationInput } from '#client/ui/editors/TaskDurationInput.tsx'
import { parseDurationMinutes } from '#common/tasks/taskDuration.ts'

/** How much work a task is, and how much of it is done as people say. */
export interface Effort {
  time_estimate_minutes?: number | null
  progress_percent?: number | null
}

interface TaskEffortFieldsProps {
  task: Effort
  /** Hears of each digit. */
  onChange: (patch: Effort) => void
  /** The person has left a field. */
  onCommit?: () => void
  /** Takes back what was typed. */
  onCancel?: () => void
  disabled?: boolean
}

export function TaskEffortFields({ task, onChange, onCommit, onCancel, disabled }: TaskEffortFieldsProps) {
  const t = useText()
  return (
    <>
      <TaskProperty label={t('Estimated effort')} isSpare={!task.time_estimate_minutes}>
        <TaskDurationInput
          label={t('Estimated effort')}
          value={parseDurationMinutes(task.time_estimate_minutes)}
          onChange={time_estimate_minutes => onChange({ time_estimate_minutes })}
          onCommit={onCommit}
          onCancel={onCancel}
          disabled={disabled}
        />
      </TaskProperty>
      <TaskProperty label={t('Reported progress (%)')} isSpare={!task.progress_percent}>
        <input
          type="number"
          inputMode="numeric"
          min={0}
          max={100}
          step={1}
          placeholder="–"
          disabled={disabled}
          aria-label={t('Reported progress (%)')}
          className="input-in-place task-progress-field"
          value={task.progress_percent ?? ''}
          onChange={({ target }) => {
            if (target.validity.valid) onChange({ progress_percent: target.value ? target.valueAsNumber : null })
          }}
          onBlur={onCommit}
          onKeyDown={event => {
            if (event.key === 'Enter') event.currentTarget.blur()
            if (event.key === 'Escape') onCancel?.()
          }}
        />
      </TaskProperty>
    </>
  )
}
