import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import type { textIn } from '#client/automations/trial/copy.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'

type Text = ReturnType<typeof textIn>

/** What a rule is tried with until somebody says something else: an event as its trigger and its place let expect one. */
export function sampleEventContext(
  { trigger_json, scope_type, scope_id }: TriedRule,
  workspaceId: string,
  email: string | undefined,
): EventContext {
  const { eventType, filtersJson: filters } = trigger_json
  const context: EventContext = {
    workspace_id: workspaceId,
    created_by: email ?? null,
    title: '',
    description: '',
    source_type: '',
  }
  const places = {
    WORKSPACE: undefined,
    SPACE: 'space_id',
    LIST: 'list_id',
    CHANNEL: 'channel_id',
    FORM: 'form_id',
  } as const
  const place = places[scope_type]
  if (place && scope_id) context[place] = scope_id
  const member = { member_email: filters.memberEmail || email || '' }
  const [family] = eventType.split('.')
  switch (family) {
    case 'chat':
      return {
        ...context,
        channel_id: context.channel_id || filters.channelId || '',
        title: 'Sample chat message',
        description: 'Sample message body',
      }
    case 'form': {
      const assignee = filters.assigneeEmail || email || ''
      return {
        ...context,
        form_id: context.form_id || filters.formId || '',
        member_email: assignee,
        assignee_email: assignee,
        assignment_id: 'sample-form-assignment',
        title: 'Sample form response',
      }
    }
    case 'member':
      return { ...context, ...member, role_id: filters.roleId || '', title: 'Sample workspace member' }
    case 'clip':
      return {
        ...context,
        recording_id: 'sample-clip',
        clip_id: 'sample-clip',
        title: 'Sample clip',
        source_type: 'screen_recording',
      }
    case 'doc':
      return { ...context, doc_id: 'sample-doc', title: 'Sample document' }
    case 'vault':
      return { ...context, ...member, title: 'Shared vault item', source_type: 'vault' }
    case 'rollcall':
      return { ...context, ...member, title: 'Attendance session', source_type: 'rollcall' }
    default:
      return context
  }
}

interface SampleOptions {
  channels: readonly AutomationOption[]
  forms: readonly AutomationOption[]
  /** By their addresses. */
  people: readonly AutomationOption[]
  roles: readonly AutomationOption[]
}

/** Events that people know from their work, ready to try. */
export function sampleContextPresets(
  eventType: string,
  { channels, forms, people, roles }: SampleOptions,
  t: Text,
): { label: string; patch: EventContext }[] {
  const valueOf = (options: readonly AutomationOption[], at = 0) => String((options[at] ?? options[0])?.value ?? '')
  const preset = (label: string, patch: EventContext, title: string, description: string) => ({
    label,
    patch: { ...patch, title, description },
  })
  const channel_id = valueOf(channels)
  const role_id = valueOf(roles)
  const member_email = valueOf(people)
  const second = valueOf(people, 1)
  const form = (assignment_id: string) => ({
    form_id: valueOf(forms),
    member_email,
    assignee_email: member_email,
    assignment_id,
  })
  const clip = (source_type: string, id: string) => ({ source_type, recording_id: id, clip_id: id })
  switch (eventType) {
    case 'chat.message_sent':
      return [
        preset(
          t('Channel message'),
          { channel_id, message_id: 'msg-sample-001' },
          t('New chat message'),
          t('Automation sample message in channel'),
        ),
        preset(
          t('Announcement'),
          { channel_id: valueOf(channels, 1), message_id: 'msg-sample-002' },
          t('Announcement posted'),
          t('Project launch update posted in channel'),
        ),
      ]
    case 'chat.reply_added':
      return [
        preset(
          t('Thread reply'),
          { channel_id, message_id: 'msg-parent-001', thread_id: 'thread-001' },
          t('Reply added'),
          t('A teammate replied in an existing thread'),
        ),
      ]
    case 'chat.thread_created':
      return [
        preset(
          t('New thread'),
          { channel_id, message_id: 'msg-root-001', thread_id: 'thread-002' },
          t('Thread created'),
          t('A message started a new thread'),
        ),
      ]
    case 'chat.message_reacted':
      return [
        preset(
          t('Like reaction'),
          { channel_id, message_id: 'msg-react-001', reaction: 'like' },
          t('Reaction added'),
          t('Someone reacted with a like'),
        ),
        preset(
          t('Celebrate reaction'),
          { channel_id, message_id: 'msg-react-002', reaction: 'celebrate' },
          t('Celebrate reaction'),
          t('A teammate celebrated the message'),
        ),
      ]
    case 'form.requested':
      return [
        preset(
          t('Response request'),
          form('form-request-001'),
          t('Form requested'),
          t('Please submit your response today'),
        ),
      ]
    case 'form.submitted':
      return [
        preset(
          t('New response'),
          form('form-submit-001'),
          t('Form submitted'),
          t('A new response was submitted successfully'),
        ),
      ]
    case 'form.response_updated':
      return [
        preset(
          t('Updated response'),
          form('form-update-001'),
          t('Response updated'),
          t('An existing response was edited'),
        ),
      ]
    case 'member.joined_workspace':
    case 'member.invited':
      return [
        preset(
          t('New member'),
          { member_email, role_id },
          t('Member onboarded'),
          t('A new teammate joined the workspace'),
        ),
      ]
    case 'member.role_changed':
      return [
        preset(
          t('Role change'),
          { member_email: second, role_id },
          t('Role updated'),
          t('A member role changed in the workspace'),
        ),
      ]
    case 'member.removed':
      return [
        preset(
          t('Member removed'),
          { member_email: second, role_id },
          t('Member removed'),
          t('A member left the workspace'),
        ),
      ]
    case 'clip.recording_started':
    case 'clip.recorded':
      return [
        preset(
          t('Screen clip'),
          clip('screen_recording', 'clip-screen-001'),
          t('Screen recording'),
          t('A walkthrough clip was recorded from the screen'),
        ),
        preset(
          t('Camera clip'),
          clip('camera', 'clip-camera-001'),
          t('Camera clip'),
          t('A quick camera update was recorded'),
        ),
      ]
    case 'doc.created':
      return [
        preset(
          t('New doc'),
          { doc_id: 'doc-sample-001' },
          t('New document'),
          t('A document was created in the workspace'),
        ),
      ]
    case 'vault.item_shared':
      return [
        preset(
          t('Shared vault item'),
          { member_email },
          t('Vault item shared'),
          t('A secure item was shared with a teammate'),
        ),
      ]
    case 'rollcall.started':
      return [
        preset(t('Attendance started'), { member_email }, t('Attendance started'), t('A session was opened for today')),
      ]
    case 'rollcall.closed':
      return [
        preset(
          t('Attendance closed'),
          { member_email },
          t('Attendance closed'),
          t('The attendance session was closed'),
        ),
      ]
    default:
      return []
  }
}
