import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import type { textIn } from '#client/automations/shared/copy.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

type Text = ReturnType<typeof textIn>

/** What the ids in an event or a step mean. */
export interface KnownNames {
  channels: readonly AutomationOption[]
  forms: readonly AutomationOption[]
  spaces: readonly AutomationOption[]
  lists: readonly AutomationOption[]
  roles: readonly AutomationOption[]
  /** By their addresses. */
  people: readonly AutomationOption[]
}

const labelsOf = (t: Text): Readonly<Record<string, string>> => ({
  space_id: t('Space'),
  list_id: t('List'),
  task_id: t('Task'),
  channel_id: t('Channel'),
  form_id: t('Form'),
  doc_id: t('Doc'),
  recording_id: t('Clip'),
  clip_id: t('Clip'),
  message_id: t('Message'),
  thread_id: t('Thread'),
  member_email: t('Member'),
  assignee_email: t('Assignee'),
  role_id: t('Role'),
  title: t('Title'),
  description: t('Description'),
  source_type: t('Source'),
  assignment_id: t('Assignment'),
  created_by: t('Created by'),
  reaction: t('Reaction'),
})

const find = (options: readonly AutomationOption[], value: unknown) =>
  options.find(option => String(option.value).toLowerCase() === String(value).toLowerCase())?.label

/** What an event was about, line by line. */
export function sampleContextRows(context: EventContext, names: KnownNames, t: Text) {
  const labels = labelsOf(t)
  const known: Readonly<Record<string, readonly AutomationOption[] | undefined>> = {
    space_id: names.spaces,
    list_id: names.lists,
    channel_id: names.channels,
    form_id: names.forms,
    role_id: names.roles,
    member_email: names.people,
    assignee_email: names.people,
    created_by: names.people,
  }
  return Object.entries(context as Record<string, unknown>).flatMap(([key, value]) => {
    if (key === 'workspace_id' || value === null || value === undefined || value === '') return []
    const text = Array.isArray(value) ? value.join(', ') : String(value as string | number)
    return [{ key, label: labels[key] ?? key.replaceAll('_', ' '), value: find(known[key] ?? [], text) ?? text }]
  })
}

const MOST_CHIPS = 4

/** What a rule would reach outside of its task, in a few words. */
export function testActionChips(actions: readonly AutomationAction[], names: KnownNames, t: Text) {
  const textOf = (value: unknown) => (typeof value === 'string' ? value : '')
  return actions
    .flatMap(({ type, params }) => {
      const text = (name: string) => textOf(params[name])
      const channel = () => find(names.channels, text('channelId')) ?? text('channelId')
      switch (type) {
        case 'send_chat_message':
          return [{ label: t('Chat'), value: text('channelName') || channel() || t('Chat destination') }]
        case 'create_reminder':
          return [{ label: t('Reminder'), value: text('title') || t('Reminder') }]
        case 'request_form_response': {
          const form = text('formLabel') || find(names.forms, text('formId')) || text('formId') || t('Form')
          const person = text('emailLabel') || find(names.people, text('email')) || text('email') || t('someone')
          return [{ label: t('Form request'), value: `${form} -> ${person}` }]
        }
        case 'create_doc_linked':
        case 'attach_doc_to_task':
          return [{ label: t('Doc'), value: text('title') || text('docId') || t('Task doc') }]
        case 'share_clip_to_target':
          return [{ label: t('Clip'), value: [text('targetType') || t('task'), channel()].filter(Boolean).join(' · ') }]
        default:
          return []
      }
    })
    .slice(0, MOST_CHIPS)
}
