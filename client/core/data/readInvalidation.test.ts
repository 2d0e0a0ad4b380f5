/*
 * Runs the predicates over a table of sample keys and compares the names of those that match, so
 * no cache or server is needed. A new form of key belongs in that table, and then in each row
 * whose write should forget it.
 */
import { expect, test } from 'vitest'
import { isInboxReadKey, readsAfterWrite } from '#client/core/data/readInvalidation.ts'

const reads = {
  list: 'studio::read:entity:filter:List:{"query":{}}',
  lists: 'studio::read:workspace-resource:studio:List:{}',
  task: 'studio::read:entity:get:Task:{"id":"7"}',
  team: 'studio::read:entity:list:Team:{"limit":500}',
  item7: 'studio::read:entity:get:InboxItem:{"id":"7"}',
  item8: 'studio::read:entity:get:InboxItem:{"id":"8"}',
  items: 'studio::read:entity:list:InboxItem:{"limit":500}',
  inbox: 'studio::read:function:getInbox:{}',
  detail: 'studio::read:function:getInboxItemDetail:{"id":"8"}',
  channels: 'studio::read:function:getChatChannels:{}',
  presence: 'studio::read:function:getUserPresence:{}',
  workspaces: '__all_workspaces__::read:workspaces',
  shared: 'studio::read:interaction-resources:studio',
}

/**
 * A write to a kind such as Folder, Task or Team drops every function read, whatever its name;
 * inbox, chat and presence writes drop only some.
 */
const functions = 'inbox detail channels presence'
test.for<[write: string, id: string | undefined, forgotten: string]>([
  ['Folder', '1', `list lists task ${functions} workspaces shared`],
  ['Task', '7', `task ${functions}`],
  ['Team', '1', `team ${functions}`],
  ['InboxItem', '7', 'item7 items inbox detail channels'],
  ['ChatMessage', '1', 'channels'],
  ['Presence', '1', 'presence'],
])('after a write to %s %s the next reads of %s ask the server', ([entity, id, forgotten]) => {
  const isStale = readsAfterWrite(entity, id)
  // Object.entries keeps the order in which the keys were written above, so each expected string
  // must name them in that same order.
  const names = Object.entries(reads).filter(([, key]) => isStale(key))
  expect(names.map(([name]) => name).join(' ')).toBe(forgotten)
})

test('marking inbox items keeps what was read of their details', () => {
  expect([reads.inbox, reads.detail].map(key => isInboxReadKey(key, { includeDetails: false }))).toEqual([true, false])
})
