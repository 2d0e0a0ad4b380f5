import type { AutomationRun } from '#common/automations/model/run.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'

/** The kinds of what an event carries, in the order in which people read them. Of each the first one counts. */
const kinds = {
  title: 'Title',
  description: 'Description',
  channel_id: 'Channel',
  form_id: 'Form',
  member_email: 'Member',
  assignee_email: 'Assignee',
  role_id: 'Role',
  thread_id: 'Thread',
  message_id: 'Message',
  recording_id: 'Clip',
  clip_id: 'Clip',
  doc_id: 'Doc',
  reaction: 'Reaction',
  source_type: 'Source',
} as const
const others = {
  space_id: 'Space',
  list_id: 'List',
  assignment_id: 'Assignment',
  created_by: 'Created by',
} as const
const labels = { ...kinds, ...others }
export type ContextLabel = (typeof labels)[keyof typeof labels]

interface ContextRow {
  key: string
  /** One that the page knows in all languages, or the plain name of what it does not know. */
  label: ContextLabel | (string & {})
  value: string
}

function valueOf(key: string, value: unknown, names: AutomationNameMaps) {
  if (Array.isArray(value)) return value.join(', ')
  const known = {
    space_id: names.spaceNameById,
    list_id: names.listNameById,
    channel_id: names.channelNameById,
    form_id: names.formNameById,
    role_id: names.roleNameById,
  }[key]
  if (known) return nameIn(known, value)
  return key.endsWith('_email') || key === 'created_by' ? personIn(names, value) : String(value)
}

/** What the event of a run has carried, for people. */
export function runContextRows({ trigger_json }: Pick<AutomationRun, 'trigger_json'>, names: AutomationNameMaps) {
  const rows = Object.entries(trigger_json.context_json ?? {}).flatMap(([key, value]): ContextRow[] =>
    value == null || value === '' || key === 'workspace_id' || key === 'task_id'
      ? []
      : [
          {
            key,
            label: labels[key as keyof typeof labels] ?? key.replaceAll('_', ' '),
            value: valueOf(key, value, names),
          },
        ],
  )
  const order: string[] = [...new Set(Object.values(kinds))]
  const known = order.flatMap(label => rows.find(row => row.label === label) ?? [])
  return [...known, ...rows.filter(({ label }) => !order.includes(label))]
}

/** Whether a run has to do with what somebody looks for. */
export function runMatchesSearch(run: AutomationRun, query: string, names: AutomationNameMaps) {
  const wanted = query.trim().toLowerCase()
  const { actor_email, mode, status, error_message, skip_reasons_json, action_results_json, affected_entities_json } =
    run
  const texts = [
    actor_email,
    mode,
    status,
    error_message,
    ...skip_reasons_json,
    ...action_results_json.flatMap(({ type, message }) => [type, message]),
    ...affected_entities_json.flatMap(({ type, label }) => [type, label]),
    ...runContextRows(run, names).flatMap(({ label, value }) => [label, value]),
  ]
  return !wanted || texts.some(text => text?.toLowerCase().includes(wanted))
}
