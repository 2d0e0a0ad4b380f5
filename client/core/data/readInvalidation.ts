import { invalidateReads } from '#client/core/http/readThrough.ts'

// Which cached answers a write makes wrong. A full key is the scope, two colons, and what was read, for example
// "workspace::read:entity:get:List:{"id":"7"}" or "workspace::read:function:getInbox:{}".

type Predicate = (fullKey: string) => boolean

/** The kinds whose records change along with a record, besides itself. */
const dependents: { [entity: string]: string[] | undefined } = {
  Space: ['Space', 'Folder', 'List', 'Task', 'TaskStatus'],
  Folder: ['Folder', 'List', 'Task'],
  List: ['List', 'Task', 'TaskStatus'],
  Task: ['Task', 'TaskField', 'Dependency', 'Relationship'],
  TaskField: ['TaskField', 'Task'],
  Comment: ['Comment', 'ActivityLog', 'Task'],
}
const hierarchy = ['Space', 'Folder', 'List']
const chat = ['ChatMessage', 'ChatChannel', 'ChatReadState', 'ReplyReadState']
const inbox = ['InboxItem', 'Notification']

const isFunctionRead = (key: string, ...names: string[]) => names.some(name => key.includes(`::read:function:${name}`))
const isEntityRead = (key: string, names: string[]) =>
  /::read:(entity|workspace-resource):/.test(key) && names.some(name => key.includes(`:${name}:`))
const isWorkspaceRead = (key: string) =>
  key.endsWith('::read:workspaces') || /::read:(workspace|interaction-resources):/.test(key)

const dependsOn =
  (entity: string, names: string[]): Predicate =>
  key =>
    isFunctionRead(key, '') || isEntityRead(key, names) || (hierarchy.includes(entity) && isWorkspaceRead(key))

export function entityReadPredicate(entity: string): Predicate | undefined {
  const names = dependents[entity]
  return names && dependsOn(entity, names)
}

export interface InboxReads {
  /** The one record that was written: what was read of others alone stays. */
  entity?: string
  id?: string
  includeDetails?: boolean
}

export function isInboxReadKey(key: string, { entity, id, includeDetails = true }: InboxReads = {}) {
  const [, name, record] = /::read:entity:get:(InboxItem|Notification):(\{.*\})$/s.exec(key) ?? []
  if (name && record && entity && id) return name === entity && idIn(record, id) === id
  return (
    isFunctionRead(key, 'getInbox:', 'getChatChannels:', 'getReplyThreads:') ||
    (includeDetails && isFunctionRead(key, 'getInboxItemDetail:')) ||
    (key.includes('::read:entity:') && inbox.some(kind => key.includes(`:${kind}:`)))
  )
}

function idIn(record: string, otherwise: string) {
  try {
    return String(JSON.parse(record).id)
  } catch {
    return otherwise
  }
}

export const invalidateInboxReads = (reads?: InboxReads) => invalidateReads(key => isInboxReadKey(key, reads))

export const invalidateChatReads = () =>
  invalidateReads(key => /::read:function:\w*(Chat|Message|Reply|Messenger)/.test(key) || isEntityRead(key, chat))

export const invalidateCalendarReads = () =>
  invalidateReads(
    key =>
      /::read:([\w-]*calendar|function:\w*(Calendar|Availability))/.test(key) ||
      isEntityRead(key, ['Meeting', 'CalendarEvent']),
  )

export const invalidateAllReads = () => invalidateReads()

/** Forgets what a write to a record of this kind may have changed. */
export function invalidateAfterWrite(entity: string, id?: string) {
  if (inbox.includes(entity)) invalidateInboxReads({ entity, id })
  else if (dependents[entity]) invalidateReads(entityReadPredicate(entity))
  else if (chat.includes(entity)) invalidateChatReads()
  else if (entity === 'Presence')
    invalidateReads(
      key => isFunctionRead(key, 'getUserPresence:') || (key.includes('::read:entity:') && key.includes(':Presence:')),
    )
  else invalidateReads(dependsOn(entity, [entity]))
}
