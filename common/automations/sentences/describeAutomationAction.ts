import { type ActionParams, type ActionType, isActionType } from '#common/automations/catalogue/actions.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/sentences/copy.ts'
import { conditionClause } from '#common/automations/sentences/describeAutomationCondition.ts'
import { joinAutomationWords } from '#common/automations/sentences/joinAutomationWords.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'
import { priorityName, statusName } from '#common/automations/sentences/valueNames.ts'
import type { Language } from '#common/core/text/language.ts'

interface Writer {
  language: Language
  t: ReturnType<typeof textIn>
  names: AutomationNameMaps
  people: (emails: readonly string[]) => string
  task: TaskContext | undefined
}
type Sentences = { [Type in ActionType]: (params: ActionParams<Type>, writer: Writer) => string }

const linesOf = (text: unknown) =>
  typeof text === 'string'
    ? text
        .split('\n')
        .map(line => line.trim())
        .filter(Boolean)
    : []

const mostLetters = 60
/** What people have written, as far as it fits into a sentence. */
function excerpt(text: unknown) {
  const words = typeof text === 'string' ? text.replace(/\s+/g, ' ').trim() : ''
  return words.length > mostLetters ? `${words.slice(0, mostLetters).trimEnd()}…` : words
}

const ending = (count: number) => (count === 1 ? '' : 's')
const numberOf = (value: unknown, otherwise = 1) => Number(value ?? otherwise) || 0

type Named = ActionParams<'create_task'> & ActionParams<'send_chat_message'> & ActionParams<'request_form_response'>

const personOf = ({ email, emailLabel }: { email?: string; emailLabel?: string }, { t, people }: Writer) =>
  emailLabel || (email ? people([email]) : t('somebody'))
const channelOf = ({ channelId, channelName }: Pick<Named, 'channelId' | 'channelName'>, { t, names }: Writer) =>
  channelName || nameIn(names.channelNameById, channelId) || t('a channel')
const listOf = (params: Pick<Named, 'listId' | 'listName' | 'personalList'>, { t, names }: Writer) =>
  params.personalList
    ? t('the personal list')
    : params.listName || nameIn(names.listNameById, params.listId) || t('a list')
const templateOf = (id: unknown, { t, names }: Writer) => nameIn(names.templateNameById, id) || t('a template')
const fieldOf = (key: unknown, { t, names }: Writer) => nameIn(names.fieldNameByKey, key) || t('a field')

function relativeDate(params: ActionParams<'set_date_relative'>, writer: Writer) {
  const { t } = writer
  const dateOf = (date: unknown, key: unknown) =>
    date === 'custom_field' ? fieldOf(key, writer) : date === 'start_date' ? t('the start date') : t('the due date')
  const target = dateOf(params.target, params.targetFieldKey)
  const isToday = (params.source ?? 'today') === 'today'
  const source = isToday ? t('today') : dateOf(params.source, params.fieldKey)
  const days = numberOf(params.days)
  if (!days) return t('set {0} to {1}', target, source)
  const values = [target, Math.abs(days), ending(Math.abs(days)), source] as const
  if (params.businessDays)
    return days < 0
      ? t('set {0} to {1} working day{2} before {3}', ...values)
      : t('set {0} to {1} working day{2} after {3}', ...values)
  return days < 0 ? t('set {0} to {1} day{2} before {3}', ...values) : t('set {0} to {1} day{2} after {3}', ...values)
}

function assignPeople({ operation, source, emails, fieldKey }: ActionParams<'assign_people'>, writer: Writer) {
  const { t, people } = writer
  const sources: Record<string, () => string> = {
    creator: () => t('the creator'),
    followers: () => t('the followers'),
    actor: () => t('whoever caused it'),
    initiator: () => t('whoever began it'),
    custom_field: () => t('the people of {0}', fieldOf(fieldKey, writer)),
  }
  const who = sources[source ?? '']?.() ?? (people(emails ?? []) || t('somebody'))
  if (operation === 'remove') return t('unassign {0}', who)
  return operation === 'add' ? t('also assign {0}', who) : t('assign {0}', who)
}

function setField(
  { fieldKey, value, valueSource, valueFieldKey }: ActionParams<'update_custom_field'>,
  writer: Writer,
) {
  const { t, language } = writer
  const field = fieldOf(fieldKey, writer)
  if (valueSource === 'field') return t('copy {0} to {1}', fieldOf(valueFieldKey, writer), field)
  const text = Array.isArray(value)
    ? joinAutomationWords(value.map(String), language)
    : excerpt(String((value as string | null) ?? ''))
  return text ? t('set {0} to {1}', field, text) : t('clear {0}', field)
}

function createTask(params: ActionParams<'create_task'>, writer: Writer) {
  const { t } = writer
  const title = excerpt(params.title)
  if (title) return t('create the task “{0}” in {1}', title, listOf(params, writer))
  if (params.templateId)
    return t('create a task from {0} in {1}', templateOf(params.templateId, writer), listOf(params, writer))
  return t('create a task in {0}', listOf(params, writer))
}

function branch({ conditions, then, otherwise }: ActionParams<'branch'>, { t, language, names, task }: Writer) {
  const path = (actions: AutomationAction[] = []) =>
    joinAutomationWords(
      actions.map(action => describeAutomationAction(action, language, task, names)),
      language,
    ) || t('do nothing')
  const when = (conditions && conditionClause(conditions, language, names)) || t('(empty group)')
  return otherwise?.length
    ? t('if {0}: {1}; otherwise {2}', when, path(then), path(otherwise))
    : t('if {0}: {1}', when, path(then))
}

const sentences: Sentences = {
  notify_assignee: (_, { t }) => t('notify the assignee'),
  notify_followers: (_, { t }) => t('notify the followers'),
  notify_creator: (_, { t }) => t('notify the creator'),
  notify_people: ({ emailsText }, { t, people }) => t('notify {0}', people(linesOf(emailsText)) || t('somebody')),
  create_reminder: ({ title, days }, { t }) => {
    const count = numberOf(days)
    return excerpt(title)
      ? t('set a reminder “{0}” in {1} day{2}', excerpt(title), count, ending(count))
      : t('set a reminder in {0} day{1}', count, ending(count))
  },
  send_reminder_later: ({ hours, days }, { t }) =>
    Number(days)
      ? t('send a reminder {0} day{1} later', numberOf(days), ending(numberOf(days)))
      : t('send a reminder {0} hour{1} later', numberOf(hours), ending(numberOf(hours))),
  send_email: ({ emailsText }, { t, people }) =>
    t('send an email to {0}', people(linesOf(emailsText)) || t('somebody')),

  assign_people: assignPeople,
  assign_round_robin: ({ emails }, { t, people }) => t('assign in turn {0}', people(emails ?? []) || t('somebody')),
  assign_to_email: (params, writer) => writer.t('assign {0}', personOf(params, writer)),
  assign_to_creator: (_, { t }) => t('assign {0}', t('the creator')),
  assign_to_me: (_, { t }) => t('assign me'),
  add_assignee: (params, writer) => writer.t('also assign {0}', personOf(params, writer)),
  remove_assignee: (params, writer) => writer.t('unassign {0}', personOf(params, writer)),
  clear_assignee: (_, { t }) => t('clear the assignees'),
  follow_task: (_, { t }) => t('follow the task'),
  add_follower_email: (params, writer) => writer.t('add {0} as a follower', personOf(params, writer)),
  add_multiple_followers: ({ emailsText }, { t, people }) =>
    t('add {0} as followers', people(linesOf(emailsText)) || t('somebody')),
  remove_follower_email: (params, writer) => writer.t('remove {0} from the followers', personOf(params, writer)),
  clear_followers: (_, { t }) => t('clear the followers'),
  request_approval: (params, writer) =>
    excerpt(params.title)
      ? writer.t('ask {0} to approve “{1}”', personOf(params, writer), excerpt(params.title))
      : writer.t('ask {0} for approval', personOf(params, writer)),

  set_due_date: ({ date }, { t }) => t('set due date to {0}', date || t('a date')),
  set_due_date_today: (_, { t }) => t('set due date to {0}', t('today')),
  set_due_date_tomorrow_8: (_, { t }) => t('set the due date to tomorrow at 08:00'),
  set_due_date_in_days: ({ days }, { t }) =>
    t('set the due date {0} day{1} from now', numberOf(days), ending(numberOf(days))),
  set_due_date_business_days: ({ days }, { t }) =>
    t('set the due date {0} working day{1} from now', numberOf(days), ending(numberOf(days))),
  clear_due_date: (_, { t }) => t('clear the due date'),
  set_start_date: ({ date }, { t }) => t('set start date to {0}', date || t('a date')),
  set_start_date_today: (_, { t }) => t('set start date to {0}', t('today')),
  set_start_date_in_days: ({ days }, { t }) =>
    t('set the start date {0} day{1} from now', numberOf(days), ending(numberOf(days))),
  clear_start_date: (_, { t }) => t('clear the start date'),
  set_date_relative: relativeDate,

  set_status: ({ status }, { t, language }) =>
    t('set status to {0}', status ? statusName(status, language) : t('another status')),
  set_priority: ({ priority }, { t, language }) =>
    t('set priority to {0}', priorityName(priority || 'Normal', language)),
  set_task_name: ({ title }, { t }) => t('rename the task to “{0}”', excerpt(title) || '…'),
  set_task_type: ({ taskType }, { t, language }) =>
    t('set the task type to {0}', automationTokenLabel(taskType || 'Task', language, taskType)),
  set_progress: ({ progress }, { t }) => t('set progress to {0}%', numberOf(progress, 100)),
  set_time_estimate: ({ minutes }, { t }) =>
    t('set the time estimate to {0} minute{1}', numberOf(minutes, 0), ending(numberOf(minutes, 0))),
  update_custom_field: setField,
  add_tag: ({ tag }, { t }) => t('add the tag {0}', tag || '…'),
  add_multiple_tags: ({ tagsText }, { t, language }) =>
    t('add the tags {0}', joinAutomationWords(linesOf(tagsText), language) || '…'),
  remove_tag: ({ tag }, { t }) => t('remove the tag {0}', tag || '…'),
  remove_multiple_tags: ({ tagsText }, { t, language }) =>
    t('remove the tags {0}', joinAutomationWords(linesOf(tagsText), language) || '…'),
  log_task_time: ({ minutes }, { t }) => t('log {0} minute{1}', numberOf(minutes, 30), ending(numberOf(minutes, 30))),
  link_task: ({ mode }, { t }) => {
    const task = t('another task')
    if (mode === 'WAITING_ON') return t('make it wait for {0}', task)
    return mode === 'BLOCKING' ? t('make it block {0}', task) : t('link it to {0}', task)
  },
  apply_template_to_task: ({ templateId }, writer) =>
    writer.t('apply the template {0}', templateOf(templateId, writer)),
  add_to_active_sprint: (_, { t }) => t('add it to the active sprint'),
  remove_from_sprint: (_, { t }) => t('remove it from the sprint'),
  archive_task: (_, { t }) => t('archive the task'),
  unarchive_task: (_, { t }) => t('restore the task'),
  delete_task: (_, { t }) => t('move the task to Trash'),

  create_task: createTask,
  apply_task_template: (params, writer) =>
    writer.t('create a task from {0} in {1}', templateOf(params.templateId, writer), listOf(params, writer)),
  create_subtask: ({ title }, { t }) =>
    excerpt(title) ? t('create the subtask “{0}”', excerpt(title)) : t('create a subtask'),
  create_multiple_subtasks: ({ titlesText }, { t }) => {
    const count = linesOf(titlesText).length
    return t('create {0} subtask{1}', count, ending(count))
  },
  create_linked_task: ({ title }, { t }) =>
    excerpt(title) ? t('create the linked task “{0}”', excerpt(title)) : t('create a linked task'),
  duplicate_task: (_, { t }) => t('duplicate the task'),
  create_checklist: ({ title }, { t }) =>
    excerpt(title) ? t('add the checklist “{0}”', excerpt(title)) : t('add a checklist'),
  create_checklist_item: ({ title }, { t }) => t('add “{0}” to the checklist', excerpt(title) || '…'),
  create_checklist_bundle: ({ title }, { t }) =>
    excerpt(title) ? t('add the checklist “{0}”', excerpt(title)) : t('add a checklist'),
  add_comment: ({ comment }, { t }) => (excerpt(comment) ? t('comment “{0}”', excerpt(comment)) : t('add a comment')),

  move_to_list: (params, writer) => writer.t('move it to {0}', listOf(params, writer)),
  move_to_space: ({ spaceId, spaceName }, { t, names }) =>
    t('move it to {0}', spaceName || nameIn(names.spaceNameById, spaceId) || t('a space')),

  wait_minutes: ({ minutes }, { t }) => t('wait {0} minute{1}', numberOf(minutes), ending(numberOf(minutes))),
  wait_hours: ({ hours }, { t }) => t('wait {0} hour{1}', numberOf(hours), ending(numberOf(hours))),
  wait_until_tomorrow_8: (_, { t }) => t('wait until tomorrow at 08:00'),
  wait_until_date: ({ date }, { t }) => t('wait until {0}', date || t('a date')),

  branch,
  ai_gate: ({ prompt }, { t }) => t('go on only if “{0}”', excerpt(prompt) || '…'),
  run_ai: ({ prompt }, { t }) => t('ask AI “{0}”', excerpt(prompt) || '…'),

  send_chat_message: (params, writer) =>
    excerpt(params.message)
      ? writer.t('write “{0}” in {1}', excerpt(params.message), channelOf(params, writer))
      : writer.t('write in {0}', channelOf(params, writer)),
  reply_in_thread: (params, writer) => writer.t('reply in {0}', channelOf(params, writer)),
  attach_clip_to_message: (params, writer) => writer.t('send the clip to {0}', channelOf(params, writer)),
  request_form_response: (params, writer) => {
    const { t, names } = writer
    const form = params.formLabel || nameIn(names.formNameById, params.formId) || t('a form')
    return params.waitForResponse
      ? t('ask {0} to fill in {1}, and wait for it', personOf(params, writer), form)
      : t('ask {0} to fill in {1}', personOf(params, writer), form)
  },
  create_doc_linked: ({ title }, { t }) =>
    excerpt(title) ? t('create the document “{0}”', excerpt(title)) : t('create a document'),
  attach_doc_to_task: ({ title }, { t }) =>
    excerpt(title) ? t('attach the document “{0}”', excerpt(title)) : t('attach a document'),
  share_clip_to_target: (params, writer) =>
    params.channelId
      ? writer.t('send the clip to {0}', channelOf(params, writer))
      : writer.t('attach the clip to the task'),

  send_webhook: ({ url }, { t }) => t('send a webhook to {0}', hostOf(url) || '…'),
  send_slack: ({ channel }, { t }) => t('write in {0}', `Slack${channel ? ` (${channel})` : ''}`),
  create_github_issue: (_, { t }) => t('create an issue in {0}', 'GitHub'),
  create_jira_issue: (_, { t }) => t('create an issue in {0}', 'Jira'),
  create_linear_issue: (_, { t }) => t('create an issue in {0}', 'Linear'),
}

/** The rest of an address can hold a key. */
const hostOf = (url = '') => /^https?:\/\/([^/?#@]*@)?([^/?#:]+)/i.exec(url)?.[2]

/** The task that a step names, if it is not the one that everybody expects. */
function nameTask(sentence: string, { params }: AutomationAction, { t, task }: Writer) {
  const { taskTarget, targetTaskName, parentTaskId, parentTaskName } = params as ActionParams<'set_status'>
  if (taskTarget === 'parent') return t('{0} (parent task)', sentence)
  if (taskTarget === 'event' && task?.kind !== 'trigger') return t('{0} (task of the event)', sentence)
  if (taskTarget === 'specific') return t('{0} (task {1})', sentence, targetTaskName || '…')
  return parentTaskId ? t('{0} (task {1})', sentence, parentTaskName || '…') : sentence
}

/**
 * A step in words, as it stands within the sentence of its rule: "set status to Review". Names that come with the step count
 * before those of the maps.
 */
export function describeAutomationAction(
  action: AutomationAction,
  language: Language = 'en',
  task?: TaskContext,
  names: AutomationNameMaps = {},
): string {
  const { type } = action
  const params = action.params ?? {}
  if (!isActionType(type)) return automationTokenLabel(type, language)
  const t = textIn(language)
  const people = (emails: readonly string[]) =>
    joinAutomationWords(
      emails.map(email => personIn(names, email)),
      language,
    )
  const writer = { language, t, names, people, task }
  const say = sentences[type] as (params: object, writer: Writer) => string
  return nameTask(say(params, writer), { type, params }, writer)
}
