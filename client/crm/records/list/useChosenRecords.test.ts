import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { type EntityChangeEvent, dispatchAppEvent } from '#client/core/data/changes.ts'
import { useChosenRecords } from '#client/crm/records/list/useChosenRecords.ts'

const before = { record_revision: '2026-03-01T08:00:00.000Z', title: 'Rope' }
const own = { phase: 'optimistic', mutationId: 'own', record: { id: 'rope' } } as const
const saved = {
  ...own,
  phase: 'confirmed',
  record: { id: 'rope', title: 'Ropes', record_revision: '2026-03-01T09:00:00.000Z' },
}
const handedOn = { ...own, phase: 'confirmed', record: { id: 'rope' } }
const told = { revision: '2026-03-01T10:00:00.000Z' }

test.for<[string, object[], object[]]>([
  ['corrected it', [own, saved], [{ title: 'Ropes', record_revision: '2026-03-01T09:00:00.000Z' }]],
  [
    'done something that changes more in it',
    [own, saved, { ...told, mutationId: 'own' }],
    [{ title: 'Ropes', record_revision: told.revision }],
  ],
  [
    'handed it on alone',
    [own, { ...told, mutationId: 'own' }, handedOn],
    [{ title: 'Rope', record_revision: told.revision }],
  ],
  ['archived it', [own, { ...saved, record: { id: 'rope', archived_at: 'now' } }], []],
  ['been refused', [own, { ...own, phase: 'rollback' }], [before]],
  ['heard that a colleague has changed it', [{ ...told, mutationId: 'theirs' }], [before]],
])('a record that somebody has ticked before they have %s', ([, events, expected]) => {
  const { result } = renderHook(useChosenRecords)
  const others = { id: 'oars', title: 'Oars' }
  act(() => result.current[1]([{ id: 'rope', ...before }, others] as never))
  for (const event of events) {
    const change = { entity: 'CrmRecord', action: 'updated', id: 'rope', workspaceId: null, record: null, ...event }
    act(() => dispatchAppEvent('ririda:entity-changed', change as EntityChangeEvent))
  }
  expect(result.current[0]).toMatchObject([...expected, others])
})
