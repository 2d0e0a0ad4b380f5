/*
 * Applies single changes to a short sorted list and checks which records remain, in which order,
 * and which of them are still the same objects.
 */
import { expect, test } from 'vitest'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { withChanges } from '#client/core/data/withChanges.ts'

const task = (id: string, title: string, record_revision?: string) => ({ id, title, record_revision, list_id: 'home' })
/**
 * The rows are already in the order of `search`, which the binary search for a new place relies
 * on. `a` has the latest revision, so that an answer from `2026-02` is older than what is held.
 */
const tasks = [task('a', 'Ask', '2026-03'), task('c', 'Cook', '2026-01'), task('e', 'Eat', '2026-01')]
const search = { query: { list_id: 'home' }, sort: 'title' }

type Told = Pick<EntityChangeEvent, 'phase' | 'action'> & { patch?: object; record: { id: string } }
const change = ({ phase, action, record, patch }: Told): EntityChangeEvent => ({
  entity: 'Task',
  workspaceId: null,
  id: record.id,
  phase,
  action,
  record,
  patch,
})
const optimistic = (action: Told['action'], record: Told['record'], patch?: object) =>
  change({ phase: 'optimistic', action, record, patch })
const confirmed = (action: Told['action'], record: Told['record']) => change({ phase: 'confirmed', action, record })

// An unknown record needs a revision to count as whole when it is updated: `x` has none and is
// dropped, while `b` has one and is placed between `Ask` and `Cook`.
test.for<[string, EntityChangeEvent, string]>([
  ['a new record comes in its place', optimistic('created', task('b', 'Bake')), 'Ask Bake Cook Eat'],
  ['a new title moves a record', optimistic('updated', { id: 'a' }, { title: 'Dine' }), 'Cook Dine Eat'],
  ['what does not fit any more goes', optimistic('updated', { id: 'a' }, { list_id: 'work' }), 'Cook Eat'],
  ['a part of an unknown record is no record', confirmed('updated', { id: 'x' }), 'Ask Cook Eat'],
  ['an unknown record that now fits comes', confirmed('updated', task('b', 'Bake', '2026-01')), 'Ask Bake Cook Eat'],
  [
    'an older answer that comes late changes nothing',
    confirmed('updated', task('a', 'Old', '2026-02')),
    'Ask Cook Eat',
  ],
  ['a deleted record goes', confirmed('deleted', { id: 'c' }), 'Ask Eat'],
])('%s', ([, event, titles]) => {
  expect(
    withChanges(tasks, search, [event])
      .map(({ title }) => title)
      .join(' '),
  ).toBe(titles)
})

test('what somebody else has changed stays when this browser expects a change of another field', () => {
  // `stale` has no revision. Were the whole record laid over the held one, its undefined revision
  // would replace `2026-03`; only the patch may count.
  const stale = { ...task('a', 'Ask'), status: 'done' }
  const [first] = withChanges(tasks, search, [optimistic('updated', stale, { status: 'done' })])
  expect(first).toEqual({ ...tasks[0], status: 'done' })
})

test('a list and its records stay the same objects when nothing about them changes', () => {
  // The copy has equal fields, so the held object is kept, and with no record changed the list
  // itself is returned.
  expect(withChanges(tasks, search, [confirmed('updated', { ...tasks[0]! })])).toBe(tasks)
  // `2026-04` is later than the held revision, so the title is taken. `Answer` still sorts first,
  // which leaves the others one place after it.
  const [first, ...others] = withChanges(tasks, search, [confirmed('updated', task('a', 'Answer', '2026-04'))])
  expect(first).not.toBe(tasks[0])
  expect(others.every((row, index) => row === tasks[index + 1])).toBe(true)
})
