/*
 * Runs one list of changes through joinAlike; the helper's defaults make changes with the same
 * action alike unless something is overridden.
 */
import { expect, test } from 'vitest'
import type { Change } from '#server/core/live/events.ts'
import { joinAlike } from '#server/core/live/joinAlike.ts'

const change = (action: Change['action'], id: string, more: Partial<Change> = {}): Change => {
  const where = { home: 'workspace', place: 'garden', readers: null }
  const within = { list_id: [more.place ?? 'garden'] }
  const told = { entity: 'Task', workspaceId: 'workspace', read: 'VIEW', changesAccess: false, revision: id } as const
  return { ...told, ...where, action, id, within, before: { ...where, within }, ...more }
}

test('what happens to many at once is one change, in an order in which nothing comes back or stays away', () => {
  const told = joinAlike([
    change('created', 'fir'),
    change('created', 'oak'),
    change('created', 'elm', { place: 'park' }),
    change('created', 'ash', { within: { list_id: ['yard'] } }),
    change('updated', 'fir'),
    change('deleted', 'oak'),
    change('deleted', 'elm'),
    change('updated', 'oak'), // restored
    change('updated', 'gate', { changesAccess: true }),
    change('updated', 'door', { changesAccess: true }),
  ])
  // Elm is created in another place and stays apart, while ash differs only in `within`, which is
  // merged. Deleting oak after its creation, and updating it after that, each begin new groups.
  // Gate and door change access, so neither is joined.
  expect(told.map(({ action, id, others = [], within }) => [action, id, ...others, within?.list_id])).toEqual([
    ['created', 'fir', 'oak', 'ash', ['garden', 'yard']],
    ['created', 'elm', ['park']],
    ['updated', 'fir', ['garden']],
    ['deleted', 'oak', 'elm', ['garden']],
    ['updated', 'oak', ['garden']],
    ['updated', 'gate', ['garden']],
    ['updated', 'door', ['garden']],
  ])
  // Revisions equal ids here: the greatest of fir, oak and ash wins, not the last one added.
  expect(told[0]!.revision).toBe('oak')
})
