import { expect, onTestFinished, test } from 'vitest'
import { publishEntityChange } from '#client/core/data/changes.ts'
import type { Kind } from '#common/core/records.ts'

const names = [
  'ririda:entity-changed',
  'tasks:created',
  'tasks:updated',
  'tasks:deleted',
  'ririda:chat-channels-changed',
  'ririda:chat-message-changed',
  'ririda:task-activity-changed',
  'ririda:comments-changed',
  'ririda:space-updated',
  'ririda:inbox-changed',
] as const

type Told = [name: string, detail: object]
const all = (detail: object): Told => ['ririda:entity-changed', detail]
const record = { id: '7', workspace_id: 'home' }

test.for<[entity: string, action: 'created' | 'updated' | 'deleted', record: typeof record | null, told: Told[]]>([
  ['List', 'updated', record, [all({ id: '7', record, workspaceId: 'home', phase: 'confirmed', optimistic: false })]],
  ['Task', 'created', record, [all({ record }), ['tasks:created', { task: record, createdTask: record, taskId: '7' }]]],
  [
    'Task',
    'updated',
    null,
    [all({ id: '5', workspaceId: 'away' }), ['tasks:updated', { task: null, patch: null, taskId: '5' }]],
  ],
  ['Task', 'deleted', record, [all({ record }), ['tasks:deleted', { taskId: '7', deletedTaskId: '7' }]]],
  ['ChatChannel', 'updated', record, [all({}), ['ririda:chat-channels-changed', { channel: record, channelId: '7' }]]],
  [
    'ChatMessage',
    'deleted',
    record,
    [all({ record }), ['ririda:chat-message-changed', { message: null, messageId: '7' }]],
  ],
  [
    'Comment',
    'created',
    record,
    [
      all({}),
      ['ririda:task-activity-changed', { record, commentId: '7', activityId: null, taskId: 'task' }],
      ['ririda:comments-changed', { comment: record, commentId: '7', taskId: 'task' }],
    ],
  ],
  ['ActivityLog', 'created', record, [all({}), ['ririda:task-activity-changed', { commentId: null, activityId: '7' }]]],
  ['Space', 'updated', record, [all({}), ['ririda:space-updated', { space: record, spaceId: '7', patch: record }]]],
  ['Space', 'deleted', record, [all({})]],
  ['InboxItem', 'updated', record, [all({}), ['ririda:inbox-changed', { item: record, itemIds: ['7'] }]]],
])('%s %s is told to all who follow it', ([entity, action, changed, expected]) => {
  const told: Told[] = []
  for (const name of names) {
    const hear = ({ detail }: CustomEvent<object>) => void told.push([name, detail])
    window.addEventListener(name, hear as EventListener)
    onTestFinished(() => window.removeEventListener(name, hear as EventListener))
  }
  const extra = { id: '5', workspaceId: 'away', taskId: 'task' }
  publishEntityChange(entity as Kind, action, changed, 'confirmed', 'mutation', extra)
  expect(told).toEqual(expected.map(([name, detail]) => [name, expect.objectContaining(detail)]))
})
