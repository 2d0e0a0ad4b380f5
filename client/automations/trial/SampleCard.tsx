import type { ReactNode } from 'react'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { AutomationChoice } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationDateField } from '#client/automations/shared/AutomationDateField.tsx'
import { AutomationFieldValueInput } from '#client/automations/shared/AutomationFieldValueInput.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { NumberFact } from '#client/automations/trial/NumberFact.tsx'
import { readsOf, type SampleEdits } from '#client/automations/trial/sampleTasks.ts'
import { SampleVerdict } from '#client/automations/trial/SampleVerdict.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import type { SampleTask, SampleTaskResult, TriedRule } from '#common/automations/trial/functions.ts'

interface SampleCardProps {
  /** What the sample is called among the others: "Sample task 2". */
  label: string
  sample: SampleTask
  onChange: (patch: SampleEdits) => void
  rule: TriedRule
  editing: RuleEditing
  result?: SampleTaskResult
}

/** A task that nobody has. All of it that matters to the rule can be changed. */
export function SampleCard(props: SampleCardProps) {
  const { label, sample, onChange, rule, editing, result } = props
  const { after } = sample
  const { choices, statusOptions, priorityOptions, priorities } = editing
  const t = useText()
  const status = statusOptions.find(({ value }) => value === after.status)
  return (
    <li className="trial-sample" data-match={result?.reason === 'matched' || undefined}>
      <input
        dir="auto"
        className="trial-name"
        aria-label={label}
        value={after.title}
        onChange={({ target }) => onChange({ title: target.value })}
      />
      <div className="trial-facts">
        <AutomationChoice
          look="fact"
          label={t('Status')}
          value={after.status ?? ''}
          options={statusOptions}
          triggerContent={
            <>
              <StatusProgressCircle status={status && { ...status, name: status.label }} size={12} aria-hidden />
              <bdi className="truncate">{status?.label ?? after.status}</bdi>
            </>
          }
          onChange={status => onChange({ status })}
        />
        <AutomationChoice
          look="fact"
          label={t('Priority')}
          value={after.priority ?? ''}
          options={priorityOptions}
          triggerContent={<TaskPriorityFlag value={after.priority} priorities={priorities} />}
          onChange={priority => onChange({ priority })}
        />
        <AutomationPeoplePicker
          look="fact"
          label={t('Assignee')}
          emptyLabel={t('Unassigned')}
          members={choices.members}
          value={after.assignee_emails ?? []}
          onChange={assignee_emails => onChange({ assignee_emails })}
        />
        <AutomationDateField
          look="fact"
          label={t('Due date')}
          value={after.due_date ?? ''}
          onChange={due_date => onChange({ due_date })}
        />
        <NumberFact
          label={t('Sample estimate')}
          unit={t('min')}
          value={after.time_estimate_minutes}
          onChange={time_estimate_minutes => onChange({ time_estimate_minutes })}
        />
      </div>
      <SampleDetails {...props} />
      {result && <SampleVerdict result={result} rule={rule} task={after} editing={editing} />}
    </li>
  )
}

/** What only some rules look at. */
function SampleDetails({ sample, onChange, rule, editing }: SampleCardProps) {
  const t = useText()
  const { before, after, statusMinutes } = sample
  const { choices, statusOptions } = editing
  const { eventType, filtersJson } = rule.trigger_json
  const reads = readsOf(rule)
  const nameOf = (status: string | null | undefined) =>
    statusOptions.find(({ value }) => value === status)?.label ?? status

  const rows: { label: string; input: ReactNode }[] = []
  const show = (label: string, input: ReactNode) => rows.push({ label, input })
  if (eventType === 'task.status_changed') show(t('Previous status'), nameOf(before.status))
  const minutes = (label: string, value: number | null | undefined, change: (minutes: number) => void) =>
    show(label, <NumberFact label={label} value={value} onChange={minutes => change(minutes ?? 0)} />)
  if (reads.trackedTime)
    minutes(t('Logged time (minutes)'), after.tracked_time_minutes, tracked_time_minutes =>
      onChange({ tracked_time_minutes }),
    )
  for (const status of reads.measuredStatuses)
    minutes(`${t('Time in status (minutes)')} · ${nameOf(status)}`, statusMinutes[status] ?? 0, value =>
      onChange({ statusMinutes: { ...statusMinutes, [status]: value } }),
    )
  if (reads.startDate)
    show(
      t('Start date'),
      <AutomationDateField
        look="fact"
        label={t('Start date')}
        value={after.start_date ?? ''}
        onChange={start_date => onChange({ start_date })}
      />,
    )
  if (reads.followers)
    show(
      t('Followers'),
      <AutomationPeoplePicker
        look="fact"
        label={t('Followers')}
        emptyLabel={t('Nobody')}
        members={choices.members}
        value={after.followers ?? []}
        onChange={followers => onChange({ followers })}
      />,
    )
  for (const key of reads.customFields) {
    const field = choices.fieldChoices.find(({ value }) => value === key)
    if (!field) continue
    const add = (label: string, { custom_fields_values: values = {} }: typeof after, name: keyof SampleEdits) =>
      show(
        label,
        <AutomationFieldValueInput
          field={field}
          label={label}
          value={values[key]}
          onChange={value => onChange({ [name]: { ...values, [key]: value } })}
        />,
      )
    if (eventType === 'task.custom_field_changed' && filtersJson.fieldKey === key) {
      add(`${field.label} · ${t('Previous value')}`, before, 'previousCustom')
      add(`${field.label} · ${t('New value')}`, after, 'custom_fields_values')
    } else add(field.label, after, 'custom_fields_values')
  }
  if (!rows.length) return null
  return (
    <dl className="trial-details">
      {rows.map(({ label, input }) => (
        <div key={label}>
          <dt>{label}</dt>
          <dd>{input}</dd>
        </div>
      ))}
    </dl>
  )
}
