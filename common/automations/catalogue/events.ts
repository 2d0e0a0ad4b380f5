import type { Label } from '#common/automations/catalogue/copy.ts'
import type { CreationSource } from '#common/automations/model/event.ts'

/** What a rule hears, by families, with how people call it. The part before the point says which area of the product tells of it. */
export const eventCatalogue = {
  tasks: {
    'task.created': 'Task created',
    'task.updated': 'Task updated',
    'task.status_changed': 'Status changed',
    'task.priority_changed': 'Priority changed',
    'task.type_changed': 'Task type changed',
    'task.custom_field_changed': 'Custom field changed',
    'task.tag_changed': 'Tag changed',
    'task.moved': 'Task moved',
    'task.completed': 'Task completed',
    'task.reopened': 'Task reopened',
    'task.archived': 'Task archived',
    'task.unarchived': 'Task restored',
    'task.subtask_created': 'Subtask created',
    'task.subtask_completed': 'Subtask completed',
    'task.time_logged': 'Time added',
  },
  assignment: {
    'task.assignee_changed': 'Assignee changed',
    'task.assignee_added': 'Assignee added',
    'task.assignee_removed': 'Assignee removed',
    'task.follower_added': 'Follower added',
    'task.follower_removed': 'Follower removed',
  },
  dates: {
    'task.overdue': 'Task overdue',
    'task.due_date_reached': 'Due date reached',
    'task.due_date_changed': 'Due date changed',
    'task.start_date_reached': 'Start date reached',
    'task.start_date_changed': 'Start date changed',
    'task.date_offset': 'Days before or after a date',
    'schedule.due': 'On a schedule',
  },
  comments: {
    'task.comment_created': 'Comment added',
    'task.comment_mentioned': 'Comment mentioned',
  },
  checklists: {
    'task.checklist_created': 'Checklist created',
    'task.checklist_item_completed': 'Checklist item completed',
    'task.checklist_completed': 'Checklist completed',
  },
  signals: {
    'manual.requested': 'Run by hand',
    'webhook.received': 'Another program reports something',
  },
  chat: {
    'chat.message_sent': 'Chat message sent',
    'chat.reply_added': 'Reply added',
    'chat.thread_created': 'Thread started',
    'chat.message_reacted': 'Reaction added',
  },
  forms: {
    'form.requested': 'Form response requested',
    'form.submitted': 'Form submitted',
    'form.response_updated': 'Form response updated',
    'form.approval_step_completed': 'Approval step completed',
    'form.approved': 'Form approved',
    'form.rejected': 'Form rejected',
    'form.payment_received': 'Payment received',
    'form.payment_updated': 'Payment updated',
  },
  docs: { 'doc.created': 'Document created' },
  members: {
    'member.invited': 'Member invited',
    'member.joined_workspace': 'Member joined the workspace',
    'member.removed': 'Member removed',
    'member.role_changed': 'Member role changed',
  },
  clips: {
    'clip.recording_started': 'Clip recording started',
    'clip.recorded': 'Clip recorded',
  },
  vault: { 'vault.item_shared': 'Vault item shared' },
  rollcall: {
    'rollcall.started': 'Attendance started',
    'rollcall.closed': 'Attendance closed',
  },
} as const satisfies Readonly<Record<string, Readonly<Record<string, Label>>>>

export type EventFamily = keyof typeof eventCatalogue
type EventsOf<Family> = Family extends EventFamily ? keyof (typeof eventCatalogue)[Family] : never
export type AutomationEventType = EventsOf<EventFamily>

export const eventFamilies = Object.keys(eventCatalogue) as EventFamily[]
export const eventLabels = Object.assign({}, ...Object.values(eventCatalogue)) as Record<AutomationEventType, Label>
export const automationEvents = Object.keys(eventLabels) as AutomationEventType[]

export const isAutomationEvent = (type: unknown): type is AutomationEventType =>
  typeof type === 'string' && Object.hasOwn(eventLabels, type)

export const DUE_STATES = ['empty', 'set', 'today', 'tomorrow', 'overdue'] as const
export type DueState = (typeof DUE_STATES)[number]
export const ASSIGNEE_STATES = ['empty', 'set'] as const
export type AssigneeState = (typeof ASSIGNEE_STATES)[number]

/** From which day `task.date_offset` counts. */
export const OFFSET_SOURCES = ['due_date', 'start_date', 'custom_field'] as const
export type OffsetSource = (typeof OFFSET_SOURCES)[number]

/**
 * What narrows an event down. Each event reads its own; an empty one lets everything through. Labels only say what the id or
 * address beside them means.
 */
export interface TriggerFilters {
  creationSources?: CreationSource[]
  fromStatus?: string
  toStatus?: string
  fromPriority?: string
  toPriority?: string
  fromDueState?: DueState | ''
  toDueState?: DueState | ''
  fromAssigneeState?: AssigneeState | ''
  toAssigneeState?: AssigneeState | ''
  fromAssigneeEmail?: string
  toAssigneeEmail?: string
  addedTag?: string
  removedTag?: string
  fieldKey?: string
  fieldLabel?: string
  fromValue?: string | number | boolean
  toValue?: string | number | boolean
  /** Of `task.date_offset`: so many days after the date, or before it. */
  source?: OffsetSource
  days?: number | string
  businessDays?: boolean
  memberEmail?: string
  memberLabel?: string
  memberEmails?: string[]
  memberLabels?: string[]
  roleId?: string
  roleLabel?: string
  channelId?: string
  channelLabel?: string
  formId?: string
  formLabel?: string
  assigneeEmail?: string
  assigneeLabel?: string
}
