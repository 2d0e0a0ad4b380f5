import { isRecord } from '#common/core/isRecord.ts'
import { activityIn } from '#common/core/text/activity/copy.ts'
import { isolateForeign } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import { collapseText, isolateText, nameFromAddress, parseStructure, preview } from '#common/core/text/plainText.ts'

// What somebody did to a task, in words that follow their name.

type Fields = Record<string, unknown>

const placeholders = ['', 'none', 'null', 'undefined', 'empty', 'خالی']
const isPlaceholder = (text: string) => placeholders.includes(text.trim().toLowerCase())
const fieldNameOf = (field: unknown) =>
  collapseText(field)
    .toLowerCase()
    .replace(/[\s-]+/g, '_')

/** How many attachments a value stands for, if that can be told. */
function countAttachments(value: unknown): number | undefined {
  if (Array.isArray(value)) return value.length
  if (isRecord(value)) {
    const list = [value.attachments, value.items, value.files].find(Array.isArray)
    return list?.length ?? (Object.keys(value).length ? 1 : 0)
  }
  if (value === null || value === undefined) return 0
  if (typeof value !== 'string') return
  if (isPlaceholder(value)) return 0
  const structure = parseStructure(value)
  if (structure) return countAttachments(structure)
  const count = /^(\d+)\s+(?:attachments?|items?|پیوست)$/i.exec(value.trim())?.[1]
  return count === undefined ? undefined : Number(count)
}

const plural = (count: number) => (count === 1 ? '' : 's')

export function taskAttachmentChangeCopy(before: unknown, after: unknown, language: Language = 'en') {
  const t = activityIn(language)
  const [had, has] = [countAttachments(before), countAttachments(after)]
  if (had === undefined || has === undefined || (!had && !has)) return t('updated the attachments')
  const more = Math.abs(has - had)
  if (has > had) return t('added {0} attachment{1}', more, plural(more))
  if (has < had) return t('removed {0} attachment{1}', more, plural(more))
  return t('updated {0} attachment{1}', has, plural(has))
}

/** Of a change to the task's contents; of any other field nothing. */
export function taskContentChangeCopy(field: unknown, value: unknown, language: Language = 'en') {
  const t = activityIn(language)
  switch (fieldNameOf(field)) {
    case 'description':
      return value === null || value === '' ? t('cleared the description') : t('updated the description')
    case 'action_items':
    case 'checklists': {
      if (!Array.isArray(value)) return t('updated the checklist')
      // They may stand in several lists.
      const { length } = value.flatMap((each: unknown) =>
        isRecord(each) && Array.isArray(each.items) ? each.items : each,
      )
      return t('updated the checklist ({0} item{1})', length, plural(length))
    }
    case 'relationships':
      return t('changed task relationships')
    case 'linked_task_ids':
      return t('changed linked tasks')
    case 'custom_fields_values':
      return t('changed custom fields')
    case 'recurrence':
    case 'recurrence_rule':
      return t('updated the recurrence')
    case 'dependencies':
      return t('updated task dependencies')
  }
  return ''
}

interface Entry {
  identity: string
  person?: Fields
}

/** People or tags by their lower-cased identity, or nothing if the value can not be read. */
function parsePeopleList(value: unknown): Map<string, Entry> | undefined {
  if (value === undefined) return
  if (typeof value === 'string' && value.trim().startsWith('[')) {
    const list = parseStructure(value)
    return Array.isArray(list) ? parsePeopleList(list) : undefined
  }
  const entries = new Map<string, Entry>()
  const parts = typeof value === 'string' ? value.split(',') : value === null ? [] : [value].flat()
  for (const part of parts) {
    const person = isRecord(part) ? part : undefined
    const { email, user_email, id, full_name, display_name, name } = person ?? {}
    const identity = collapseText(person ? email || user_email || id || full_name || display_name || name : part)
    if (isPlaceholder(identity) || identity.toLowerCase() === 'unassigned') continue
    entries.set(identity.toLowerCase(), { identity, person })
  }
  return entries
}

const collections = [
  ['assignee', /^(assignees?|assignee_(emails?|id)|assigned_to|assigned_user_email)$/],
  ['follower', /^(followers?|watchers?|(follower|watcher)_emails?)$/],
  ['tag', /^tags?$/],
] as const

interface CollectionOptions {
  language?: Language
  /** What came with the notice, with names such as `assignee_names`. */
  metadata?: object | null
  resolveName?: (identity: string, person?: Fields) => string | null | undefined
}

/** Of a change of assignees, followers or tags; of any other field nothing. */
export function taskCollectionChangeCopy(
  field: unknown,
  before: unknown,
  after: unknown,
  { language = 'en', metadata, resolveName }: CollectionOptions = {},
) {
  const [kind] = collections.find(([, names]) => names.test(fieldNameOf(field))) ?? []
  if (!kind) return ''
  const t = activityIn(language)
  const [had, has] = [parsePeopleList(before), parsePeopleList(after)]
  const added = [...(has ?? [])].filter(([key]) => !had?.has(key))
  const removed = [...(had ?? [])].filter(([key]) => !has?.has(key))
  if (!had || !has || (!added.length && !removed.length)) {
    if (kind === 'tag') return t('changed the task tags')
    return kind === 'follower' ? t('changed the task followers') : t('changed the task assignees')
  }

  const { [`${kind}_names`]: listed, [`${kind}_names_by_email`]: known } = (metadata ?? {}) as Fields
  const order = [...has.keys()]
  const nameOf = ([key, { identity, person }]: [string, Entry]) => {
    if (kind === 'tag') return preview(person?.name || person?.label || identity)
    const name = preview(
      resolveName?.(identity, person) ||
        (Array.isArray(listed) && listed[order.indexOf(key)]) ||
        (isRecord(known) && known[key]) ||
        person?.full_name ||
        person?.display_name ||
        person?.name ||
        nameFromAddress(identity),
    )
    return name.toLowerCase() === 'you' ? t('you') : name
  }
  const isPersian = language === 'fa'
  const namesOf = (entries: [string, Entry][]) =>
    entries
      .map(nameOf)
      .map(name => (isPersian ? isolateText(name) : isolateForeign(name, language)))
      .join(isPersian ? '، ' : ', ')

  const sentences = []
  if (added.length) {
    const names = namesOf(added)
    if (kind === 'assignee') sentences.push(t('assigned this task to {0}', names))
    else if (kind === 'follower') sentences.push(t('added {0} to followers', names))
    else sentences.push(added.length === 1 ? t('added tag {0}', names) : t('added tags {0}', names))
  }
  if (removed.length) {
    const names = namesOf(removed)
    if (kind === 'assignee') sentences.push(t('removed {0} from this task', names))
    else if (kind === 'follower') sentences.push(t('removed {0} from followers', names))
    else sentences.push(removed.length === 1 ? t('removed tag {0}', names) : t('removed tags {0}', names))
  }
  return sentences.join(isPersian ? '؛ ' : '; ')
}

export interface TaskChange {
  field: string
  from: unknown
  to: unknown
}

const quotedChange = /\bchanged\s+(.+?)\s+from\s+["“”](.*?)["“”]\s+to\s+["“”](.*?)["“”]/i
const plainChange = /\bchanged\s+(.+?)\s+from\s+(.+?)\s+to\s+(.+?)(?=\s+·\s+|$)/i

/** What changed, out of the record of an activity, or out of the sentences that older ones have. */
export function taskChangeEntries(activity: object | null = {}, fallback = ''): TaskChange[] {
  const { changes, changed_fields, change_messages } = (activity ?? {}) as Fields
  if (isRecord(changes) || Array.isArray(changed_fields)) {
    const changed = isRecord(changes) ? changes : {}
    const fields = new Set([
      ...(Array.isArray(changed_fields) ? changed_fields.map(String) : []),
      ...Object.keys(changed),
    ])
    const entries = [...fields].map(field => {
      const change = isRecord(changed[field]) ? changed[field] : {}
      return {
        field,
        from: 'from' in change ? change.from : change.previous,
        to: 'to' in change ? change.to : change.next,
      }
    })
    if (entries.length) return entries
  }
  const entries = new Map<string, TaskChange>()
  for (const message of [...(Array.isArray(change_messages) ? change_messages : []), fallback]) {
    const text = preview(message, 1000)
    const [, field = '', from = '', to = ''] = quotedChange.exec(text) ?? plainChange.exec(text) ?? []
    if (field) entries.set(JSON.stringify([field, from, to]), { field, from, to })
  }
  return [...entries.values()]
}
