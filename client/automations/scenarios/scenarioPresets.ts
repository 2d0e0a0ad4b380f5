import type { useText } from '#client/automations/scenarios/copy.ts'
import type { EventContext } from '#common/automations/model/event.ts'

export interface ScenarioPreset {
  id: string
  label: string
  /** What it tries, or what happens in it. */
  description: string
  /** What the event carries besides where it happens, and to whom. None where a task is chosen instead. */
  sample?: EventContext
}

/** What a rule can be tried on. What people keep names these by their ids. */
export function scenarioPresets(eventType: string, t: ReturnType<typeof useText>): ScenarioPreset[] {
  const event = (id: string, label: string, title: string, description: string, sample: EventContext = {}) => ({
    id,
    label,
    description,
    sample: { ...sample, title, description },
  })
  const clip = (source_type: string, id: string) => ({ recording_id: id, clip_id: id, source_type })
  const trigger = eventType.trim()
  switch (trigger) {
    case 'chat.message_sent':
      return [
        event(
          'chat-message',
          t('Channel message'),
          t('Scenario message'),
          t('A teammate posted an update in channel'),
          { message_id: 'msg-scenario-001' },
        ),
        event(
          'chat-announcement',
          t('Announcement'),
          t('Release announcement'),
          t('A release note was posted to the channel'),
          { message_id: 'msg-scenario-002' },
        ),
      ]
    case 'chat.reply_added':
      return [
        event('chat-reply', t('Thread reply'), t('Reply added'), t('Someone replied inside a thread'), {
          message_id: 'msg-parent-001',
          thread_id: 'thread-001',
        }),
      ]
    case 'chat.thread_created':
      return [
        event('chat-thread', t('New thread'), t('Thread opened'), t('A new thread started from a channel message'), {
          message_id: 'msg-root-001',
          thread_id: 'thread-002',
        }),
      ]
    case 'chat.message_reacted':
      return [
        event('chat-like', t('Like reaction'), t('Reaction added'), t('A teammate liked a message'), {
          message_id: 'msg-react-001',
          reaction: 'like',
        }),
        event(
          'chat-celebrate',
          t('Celebrate reaction'),
          t('Celebrate reaction'),
          t('A teammate celebrated a message'),
          { message_id: 'msg-react-002', reaction: 'celebrate' },
        ),
      ]
    case 'form.requested':
      return [
        event('form-requested', t('Response requested'), t('Form requested'), t('Please submit a response today'), {
          assignment_id: 'assign-001',
        }),
      ]
    case 'form.submitted':
      return [
        event('form-submitted', t('New response'), t('Form submitted'), t('A form response was submitted'), {
          assignment_id: 'assign-002',
        }),
      ]
    case 'form.response_updated':
      return [
        event(
          'form-updated',
          t('Updated response'),
          t('Form response updated'),
          t('An existing form response changed'),
          { assignment_id: 'assign-003' },
        ),
      ]
    case 'doc.created':
      return [
        event('doc-created', t('New doc'), t('New document'), t('A document was created in the workspace'), {
          doc_id: 'doc-scenario-001',
        }),
      ]
    case 'vault.item_shared':
      return [
        event('vault-shared', t('Vault share'), t('Vault item shared'), t('A secure item was shared with a teammate'), {
          source_type: 'vault',
        }),
      ]
    case 'rollcall.started':
    case 'rollcall.closed':
      return [
        event(
          'rollcall-session',
          t('Attendance session'),
          t('Attendance session'),
          t('An attendance session changed state'),
          { source_type: 'rollcall' },
        ),
      ]
    default:
  }
  const [family] = trigger.split('.')
  switch (family) {
    case 'task':
      return [
        {
          id: 'task-happy',
          label: t('Happy path'),
          description: t('Run this rule against a sample task you choose.'),
        },
        {
          id: 'task-regression',
          label: t('Regression check'),
          description: t('Use another real task to make sure the rule still behaves correctly.'),
        },
      ]
    case 'member':
      return [
        event('member-basic', t('Workspace member'), t('Member event'), t('A workspace membership event occurred')),
      ]
    case 'clip':
      return [
        event(
          'clip-screen',
          t('Screen clip'),
          t('Screen recording'),
          t('A walkthrough clip was recorded'),
          clip('screen_recording', 'clip-screen-001'),
        ),
        event(
          'clip-camera',
          t('Camera clip'),
          t('Camera clip'),
          t('A camera update was recorded'),
          clip('camera', 'clip-camera-001'),
        ),
      ]
    default:
      return [
        {
          id: 'default',
          label: t('Default scenario'),
          description: t('Run the rule against a realistic sample payload.'),
        },
      ]
  }
}
