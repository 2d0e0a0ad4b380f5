/*
 * Decides from a key alone whether a cached answer must be read again after a write.
 * readsAfterWrite picks one predicate by the kind written: inbox kinds first, then those in the
 * table of dependents, then chat and presence, and for the rest the kind itself along with all
 * function reads. The exports at the end pass such predicates to invalidateReads, and nothing here
 * keeps state.
 */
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
/**
 * The colons on both sides keep Task from matching TaskField. The kind may follow another part, as
 * in "read:workspace-resource:studio:List:", so it is looked for anywhere in the key.
 */
const isEntityRead = (key: string, names: string[]) =>
  /::read:(entity|workspace-resource):/.test(key) && names.some(name => key.includes(`:${name}:`))
const isWorkspaceRead = (key: string) =>
  key.endsWith('::read:workspaces') || /::read:(workspace|interaction-resources):/.test(key)

/**
 * The empty name matches every function read, because such a key does not tell which kinds the
 * function has looked at.
 */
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
  // With kind and id given, a read of one record is stale only if both agree: after a write to
  // InboxItem 7 the answer for InboxItem 8 stays. Lists, and single records when no id is given,
  // go on to the broader test below.
  if (name && record && entity && id) return name === entity && idIn(record, id) === id
  return (
    isFunctionRead(key, 'getInbox:', 'getChatChannels:', 'getReplyThreads:') ||
    (includeDetails && isFunctionRead(key, 'getInboxItemDetail:')) ||
    (key.includes('::read:entity:') && inbox.some(kind => key.includes(`:${kind}:`)))
  )
}

/**
 * Arguments that cannot be parsed count as the written record, so in doubt the answer is dropped.
 * String() lets a numeric 7 equal "7".
 */
function idIn(record: string, otherwise: string) {
  try {
    return String(JSON.parse(record).id)
  } catch {
    return otherwise
  }
}

const isChatRead: Predicate = key =>
  /::read:function:\w*(Chat|Message|Reply|Replies)/.test(key) || isEntityRead(key, chat)

const isPresenceRead: Predicate = key =>
  isFunctionRead(key, 'getUserPresence:') || (key.includes('::read:entity:') && key.includes(':Presence:'))

const isCalendarRead: Predicate = key =>
  /::read:([\w-]*calendar|function:\w*(Calendar|Availability))/.test(key) || isEntityRead(key, ['Meeting'])

/** What a write to a record of this kind may have made wrong. */
export function readsAfterWrite(entity: string, id?: string): Predicate {
  if (inbox.includes(entity)) return key => isInboxReadKey(key, { entity, id })
  const known = entityReadPredicate(entity)
  if (known) return known
  if (chat.includes(entity)) return isChatRead
  if (entity === 'Presence') return isPresenceRead
  return dependsOn(entity, [entity])
}

export const invalidateAfterWrite = (entity: string, id?: string) => invalidateReads(readsAfterWrite(entity, id))
export const invalidateInboxReads = (reads?: InboxReads) => invalidateReads(key => isInboxReadKey(key, reads))
export const invalidateChatReads = () => invalidateReads(isChatRead)
export const invalidateCalendarReads = () => invalidateReads(isCalendarRead)
export const invalidateAllReads = () => invalidateReads()
