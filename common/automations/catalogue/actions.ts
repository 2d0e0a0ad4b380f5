import type { Label } from '#common/automations/catalogue/copy.ts'
import type { AutomationAction, ConditionGroup } from '#common/automations/model/rule.ts'
import type { Day } from '#common/core/days.ts'

/**
 * What a parameter can hold. Editors choose the input by it, and whoever checks or hands on a rule finds what it refers to:
 * people by their e-mail address, statuses, priorities, tags and types as tasks store them, custom fields by their key, and the
 * rest by id.
 */
export interface ParameterValues {
  /** May hold variables. */
  text: string
  /** One entry a line. May hold variables. */
  lines: string
  number: number
  flag: boolean
  day: Day
  choice: string
  /** Whatever fits the field beside it. */
  value: unknown
  person: string
  people: string[]
  peopleLines: string
  status: string
  priority: string
  taskType: string
  tag: string
  field: string
  task: string
  list: string
  space: string
  template: string
  channel: string
  message: string
  form: string
  doc: string
  clip: string
  address: string
  conditions: ConditionGroup
  actions: AutomationAction[]
}
export type ParameterKind = keyof ParameterValues

interface ActionEntry {
  label: Label
  params?: Readonly<Record<string, ParameterKind>>
  /** The step works without a task: every event offers it. */
  isFree?: true
}

const people = { email: 'person' } as const
const inDays = { days: 'number' } as const

/** What a rule can do, by families, with how people call it and what it needs to know. */
export const actionCatalogue = {
  notify: {
    notify_assignee: { label: 'Notify assignee' },
    notify_followers: { label: 'Notify followers' },
    notify_creator: { label: 'Notify creator' },
    notify_people: { label: 'Notify people', params: { emailsText: 'peopleLines', message: 'text' }, isFree: true },
    create_reminder: { label: 'Create reminder', params: { title: 'text', days: 'number' }, isFree: true },
    send_reminder_later: { label: 'Send a reminder later', params: { hours: 'number', days: 'number' } },
    send_email: {
      label: 'Send email',
      params: { emailsText: 'peopleLines', subject: 'text', message: 'text' },
      isFree: true,
    },
  },
  assignment: {
    assign_people: {
      label: 'Assign people',
      params: { operation: 'choice', source: 'choice', emails: 'people', fieldKey: 'field' },
    },
    assign_round_robin: { label: 'Assign people in turn', params: { emails: 'people' } },
    assign_to_email: { label: 'Assign to a person', params: people },
    assign_to_creator: { label: 'Assign to creator' },
    assign_to_me: { label: 'Assign to me' },
    add_assignee: { label: 'Add assignee', params: people },
    remove_assignee: { label: 'Remove assignee', params: people },
    clear_assignee: { label: 'Clear assignees' },
    follow_task: { label: 'Follow task' },
    add_follower_email: { label: 'Add follower', params: people },
    add_multiple_followers: { label: 'Add several followers', params: { emailsText: 'peopleLines' } },
    remove_follower_email: { label: 'Remove follower', params: people },
    clear_followers: { label: 'Clear followers' },
    request_approval: { label: 'Request approval', params: { email: 'person', title: 'text' }, isFree: true },
  },
  dates: {
    set_due_date: { label: 'Set due date', params: { date: 'day' } },
    set_due_date_today: { label: 'Set due date to today' },
    set_due_date_tomorrow_8: { label: 'Set due date to tomorrow' },
    set_due_date_in_days: { label: 'Set due date in some days', params: inDays },
    set_due_date_business_days: { label: 'Set due date in some working days', params: inDays },
    clear_due_date: { label: 'Clear due date' },
    set_start_date: { label: 'Set start date', params: { date: 'day' } },
    set_start_date_today: { label: 'Set start date to today' },
    set_start_date_in_days: { label: 'Set start date in some days', params: inDays },
    clear_start_date: { label: 'Clear start date' },
    set_date_relative: {
      label: 'Set a date relative to another',
      params: {
        source: 'choice',
        fieldKey: 'field',
        days: 'number',
        target: 'choice',
        targetFieldKey: 'field',
        businessDays: 'flag',
      },
    },
  },
  update: {
    set_status: { label: 'Set status', params: { status: 'status' } },
    set_priority: { label: 'Set priority', params: { priority: 'priority' } },
    set_task_name: { label: 'Set task name', params: { title: 'text' } },
    set_task_type: { label: 'Set task type', params: { taskType: 'taskType' } },
    set_progress: { label: 'Set progress', params: { progress: 'number' } },
    set_time_estimate: { label: 'Set time estimate', params: { minutes: 'number' } },
    update_custom_field: {
      label: 'Set custom field',
      params: { fieldKey: 'field', valueSource: 'choice', value: 'value', valueFieldKey: 'field' },
    },
    add_tag: { label: 'Add tag', params: { tag: 'tag' } },
    add_multiple_tags: { label: 'Add several tags', params: { tagsText: 'lines' } },
    remove_tag: { label: 'Remove tag', params: { tag: 'tag' } },
    remove_multiple_tags: { label: 'Remove several tags', params: { tagsText: 'lines' } },
    log_task_time: { label: 'Log time', params: { minutes: 'number' } },
    link_task: { label: 'Link task', params: { taskId: 'task', mode: 'choice' } },
    apply_template_to_task: {
      label: 'Apply a template to the task',
      params: { templateId: 'template', mode: 'choice' },
    },
    add_to_active_sprint: { label: 'Add to active sprint' },
    remove_from_sprint: { label: 'Remove from sprint' },
    archive_task: { label: 'Archive task' },
    unarchive_task: { label: 'Restore task' },
    delete_task: { label: 'Delete task', params: { confirmTrash: 'flag' } },
  },
  create: {
    create_task: {
      label: 'Create task',
      params: { listId: 'list', personalList: 'flag', title: 'text', templateId: 'template' },
      isFree: true,
    },
    apply_task_template: {
      label: 'Create tasks from a template',
      params: { listId: 'list', personalList: 'flag', templateId: 'template' },
      isFree: true,
    },
    create_subtask: { label: 'Create subtask', params: { title: 'text' } },
    create_multiple_subtasks: { label: 'Create several subtasks', params: { titlesText: 'lines' } },
    create_linked_task: { label: 'Create linked task', params: { title: 'text', listId: 'list' } },
    duplicate_task: { label: 'Duplicate task' },
    create_checklist: { label: 'Create checklist', params: { title: 'text', checklistText: 'lines' } },
    create_checklist_item: { label: 'Add checklist item', params: { title: 'text' } },
    create_checklist_bundle: { label: 'Create checklist with items', params: { title: 'text', itemsText: 'lines' } },
    add_comment: { label: 'Add comment', params: { comment: 'text' } },
  },
  move: {
    move_to_list: { label: 'Move to list', params: { listId: 'list' } },
    move_to_space: { label: 'Move to space', params: { spaceId: 'space' } },
  },
  timing: {
    wait_minutes: { label: 'Wait some minutes', params: { minutes: 'number' }, isFree: true },
    wait_hours: { label: 'Wait some hours', params: { hours: 'number' }, isFree: true },
    wait_until_tomorrow_8: { label: 'Wait until tomorrow at 8', isFree: true },
    wait_until_date: { label: 'Wait until a date', params: { date: 'day' }, isFree: true },
  },
  logic: {
    branch: {
      label: 'Choose a path',
      params: { conditions: 'conditions', then: 'actions', otherwise: 'actions' },
      isFree: true,
    },
    ai_gate: { label: 'Go on only if AI agrees', params: { prompt: 'text' }, isFree: true },
    run_ai: { label: 'Ask AI', params: { prompt: 'text' }, isFree: true },
  },
  chat: {
    send_chat_message: { label: 'Send chat message', params: { channelId: 'channel', message: 'text' }, isFree: true },
    reply_in_thread: {
      label: 'Reply in thread',
      params: { channelId: 'channel', messageId: 'message', message: 'text' },
      isFree: true,
    },
    attach_clip_to_message: {
      label: 'Send clip to chat',
      params: { channelId: 'channel', clipId: 'clip', message: 'text' },
      isFree: true,
    },
  },
  forms: {
    request_form_response: {
      label: 'Request form response',
      params: { formId: 'form', email: 'person', title: 'text', waitForResponse: 'flag' },
      isFree: true,
    },
  },
  docs: {
    create_doc_linked: { label: 'Create linked document', params: { title: 'text', docId: 'doc' } },
    attach_doc_to_task: { label: 'Attach document to task', params: { title: 'text', docId: 'doc' } },
  },
  clips: {
    share_clip_to_target: {
      label: 'Share clip',
      params: { targetType: 'choice', channelId: 'channel', clipId: 'clip' },
      isFree: true,
    },
  },
  services: {
    send_webhook: { label: 'Send webhook', params: { url: 'address', message: 'text' }, isFree: true },
    send_slack: { label: 'Send Slack message', params: { channel: 'text', message: 'text' }, isFree: true },
    create_github_issue: {
      label: 'Create GitHub issue',
      params: { repository: 'text', title: 'text', description: 'text' },
      isFree: true,
    },
    create_jira_issue: {
      label: 'Create Jira issue',
      params: { project: 'text', title: 'text', description: 'text' },
      isFree: true,
    },
    create_linear_issue: {
      label: 'Create Linear issue',
      params: { team: 'text', title: 'text', description: 'text' },
      isFree: true,
    },
  },
} as const satisfies Record<string, Record<string, ActionEntry>>

type Catalogue = typeof actionCatalogue
export type ActionFamily = keyof Catalogue
type Entries = { [Family in ActionFamily]: (entry: Catalogue[Family]) => void }[ActionFamily] extends (
  entry: infer All,
) => void
  ? All
  : never
export type ActionType = keyof Entries

/** On which task a step works: `current` where it says nothing. Only `RETARGETABLE_ACTIONS` choose. */
export const TASK_TARGETS = ['current', 'event', 'parent', 'specific'] as const
export type TaskTarget = (typeof TASK_TARGETS)[number]

/** What any step may say besides. Names only spare whoever describes the step a look at what the ids mean. */
export interface SharedParams {
  taskTarget?: TaskTarget
  targetTaskId?: string
  targetTaskName?: string
  /** Of what creates subtasks. */
  parentTaskSelection?: 'context' | 'specific'
  parentTaskId?: string
  parentTaskName?: string
  channelName?: string
  formLabel?: string
  listName?: string
  spaceName?: string
  emailLabel?: string
}

/** The parameters of a step, as far as somebody has given them. */
export type ActionParams<Type extends ActionType> = SharedParams &
  (Entries[Type] extends { params: infer Params }
    ? { [Name in keyof Params]?: Params[Name] extends ParameterKind ? ParameterValues[Params[Name]] : never }
    : object)

export const actionFamilies = Object.keys(actionCatalogue) as ActionFamily[]
export const actionEntries = Object.assign({}, ...Object.values(actionCatalogue)) as Record<ActionType, ActionEntry>
export const actionTypes = Object.keys(actionEntries) as ActionType[]

export const isActionType = (type: unknown): type is ActionType =>
  typeof type === 'string' && Object.hasOwn(actionEntries, type)

/** The step makes the task on which the following ones work. */
export const TASK_CREATING_ACTIONS: ReadonlySet<string> = new Set<ActionType>(['create_task', 'apply_task_template'])

/** The step can name the task in which it creates something. */
export const PARENT_TASK_ACTIONS: ReadonlySet<string> = new Set<ActionType>([
  'create_subtask',
  'create_multiple_subtasks',
])

/** The step works without a task. These are offered to events that come without one. */
export const TASK_FREE_ACTIONS: ReadonlySet<string> = new Set(actionTypes.filter(type => actionEntries[type].isFree))

export const RETARGETABLE_ACTIONS: ReadonlySet<string> = new Set<ActionType>([
  'set_task_name',
  'set_time_estimate',
  'set_task_type',
  'clear_followers',
  'set_due_date',
  'set_start_date',
  'set_date_relative',
  'set_priority',
  'set_status',
  'set_progress',
  'clear_due_date',
  'clear_start_date',
  'assign_people',
  'add_assignee',
  'remove_assignee',
  'assign_to_email',
  'clear_assignee',
  'add_tag',
  'remove_tag',
  'update_custom_field',
  'apply_template_to_task',
  'add_to_active_sprint',
  'remove_from_sprint',
  'link_task',
])
