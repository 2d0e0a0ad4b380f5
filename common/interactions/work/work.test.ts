import { expect, test } from 'vitest'
import { arrangeContainers, orderAfterStep } from '#common/interactions/work/containers.ts'
import { routingOf } from '#common/interactions/work/routingOf.ts'

const place = (id: string, position: number, parentId: string | null = null, archivedAt: string | null = null) => ({
  id,
  position,
  parentId,
  archivedAt,
  createdAt: `2026-${id}`,
})
const containers = [
  place('c', 2),
  place('a', 0),
  place('gone', 1, null, '2026'),
  place('b', 1),
  place('inner', 0, 'b'),
  place('same', 2),
]

test('folders and lists stand in their order, each followed by what lies in it, without those that are archived', () => {
  const shown = arrangeContainers(containers).map(({ container, depth }) => `${'-'.repeat(depth)}${container.id}`)
  expect(shown).toEqual(['a', 'b', '-inner', 'c', 'same'])
})

test.for([
  ['a', -1, undefined],
  ['a', 1, ['b', 'a', 'c', 'same']],
  ['same', 1, undefined],
  ['c', -1, ['a', 'c', 'b', 'same']],
  ['inner', 1, undefined],
  ['gone', 1, undefined],
] as const)('%s goes by %i within what lies together', ([id, step, order]) => {
  expect(
    orderAfterStep(
      containers,
      containers.find(each => each.id === id)!,
      step,
    ),
  ).toEqual(order)
})

const open = { assigneeVisibility: 'EXPOSED' } as const
const closed = { assigneeVisibility: 'PRIVATE' } as const
const task = { assigneeEmail: 'bea@example.com', containerId: 'events' }

test.for([
  ['what nobody has chosen stays, and waits for a person', {}, closed, 'bea@example.com', false, 'events', 'ROUTING'],
  ['somebody else', { assigneeEmail: 'gil@example.com' }, open, 'gil@example.com', true, 'events', 'ASSIGNED'],
  ['nobody, elsewhere', { assigneeEmail: '', containerId: '' }, open, '', true, '', 'ROUTING'],
  ['against the terms', { assigneeVisible: false }, open, 'bea@example.com', false, 'events', 'ROUTING'],
] as const)('a router decides: %s', ([, choices, terms, assignee_email, assignee_visible, container_id, status]) => {
  expect(routingOf(choices, task, terms)).toMatchObject({ assignee_email, assignee_visible, container_id, status })
})
