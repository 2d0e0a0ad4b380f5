import type { ReactNode } from 'react'
import { AutomationChoice, type AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import { AutomationPeoplePicker } from '#client/automations/shared/AutomationPeoplePicker.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { PersonFields } from '#client/ui/people/personProfile.ts'
import type { EventContext } from '#common/automations/model/event.ts'

interface SampleContextEditorProps {
  eventType: string
  context: EventContext
  onChange: (patch: EventContext) => void
  options: {
    channels: readonly AutomationOption[]
    forms: readonly AutomationOption[]
    roles: readonly AutomationOption[]
  }
  members: readonly PersonFields[]
}

/** What can be said about an event that nobody has caused. */
export function SampleContextEditor({
  eventType,
  context,
  onChange,
  options,
  members,
}: SampleContextEditorProps): ReactNode {
  const t = useText()
  const text = (label: string, value: string | null | undefined, change: (value: string) => void) => (
    <FormField label={label}>
      <Input dir="auto" value={value ?? ''} onChange={({ target }) => change(target.value)} />
    </FormField>
  )
  const choice = (
    label: string,
    value: string | null | undefined,
    options: readonly AutomationOption[],
    change: (value: string) => void,
  ) => (
    <FormField label={label}>
      <AutomationChoice label={label} placeholder={label} value={value ?? ''} options={options} onChange={change} />
    </FormField>
  )
  const person = (label: string, value: string | null | undefined, change: (email: string) => void) => (
    <FormField label={label}>
      <AutomationPeoplePicker label={label} members={members} value={value ?? ''} onChange={change} />
    </FormField>
  )
  const member = () => person(t('Sample member'), context.member_email, member_email => onChange({ member_email }))

  switch (eventType) {
    case 'chat.message_sent':
    case 'chat.reply_added':
    case 'chat.thread_created':
    case 'chat.message_reacted':
      return (
        <>
          {choice(t('Sample channel'), context.channel_id, options.channels, channel_id => onChange({ channel_id }))}
          {text(t('Message ID'), context.message_id, message_id => onChange({ message_id }))}
          {(eventType === 'chat.reply_added' || eventType === 'chat.thread_created') &&
            text(t('Thread ID'), context.thread_id, thread_id => onChange({ thread_id }))}
          {eventType === 'chat.message_reacted' &&
            choice(
              t('Reaction'),
              context.reaction || 'like',
              [
                { value: 'like', label: t('Like') },
                { value: 'love', label: t('Love') },
                { value: 'celebrate', label: t('Celebrate') },
                { value: 'eyes', label: t('Eyes') },
              ],
              reaction => onChange({ reaction }),
            )}
        </>
      )
    case 'member.joined_workspace':
    case 'member.invited':
    case 'member.removed':
    case 'member.role_changed':
      return (
        <>
          {member()}
          {choice(t('Sample role'), context.role_id, options.roles, role_id => onChange({ role_id }))}
        </>
      )
    case 'vault.item_shared':
    case 'rollcall.started':
    case 'rollcall.closed':
      return member()
    case 'clip.recording_started':
    case 'clip.recorded':
      return (
        <>
          {choice(
            t('Clip source'),
            context.source_type || 'screen_recording',
            [
              { value: 'screen_recording', label: t('Screen recording') },
              { value: 'camera', label: t('Camera only') },
              { value: 'shared_clip', label: t('Shared clip') },
            ],
            source_type => onChange({ source_type }),
          )}
          {text(t('Clip ID'), context.recording_id || context.clip_id, id =>
            onChange({ recording_id: id, clip_id: id }),
          )}
        </>
      )
    case 'doc.created':
      return text(t('Document ID'), context.doc_id, doc_id => onChange({ doc_id }))
    default:
  }
  if (!eventType.startsWith('form.')) return null
  return (
    <>
      {choice(t('Sample form'), context.form_id, options.forms, form_id => onChange({ form_id }))}
      {person(t('Sample assignee'), context.member_email || context.assignee_email, email =>
        onChange({ member_email: email, assignee_email: email }),
      )}
      {text(t('Assignment ID'), context.assignment_id, assignment_id => onChange({ assignment_id }))}
    </>
  )
}
