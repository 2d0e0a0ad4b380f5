/*
 * Draws lists and single records through the real store, with only the transport replaced by one
 * that serves songs by workspace. Changes go in through `publishEntityChange` and reach the store
 * by the listeners of `followChanges`. The tests look at what the page shows, and at which lines
 * were drawn for it.
 */
import { act, render, screen } from '@testing-library/react'
import { memo } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { followChanges } from '#client/core/data/records.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { RecordOf } from '#common/core/records.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Song: { title: string; words?: string }
  }
}

const { transport } = httpClient
let songs: Record<string, string[]>
beforeEach(() => {
  songs = { studio: ['Air', 'Blue', 'Calm'], garage: ['Noise'] }
  setActiveWorkspaceId('studio')
  // Two songs on a page.
  httpClient.transport = async config => {
    const { query, planningCursor, limit, projection } = JSON.parse(config.data)
    // The cursor is the number of songs already served, as text: of three songs, the first page
    // holds two and gives `2`, and the second starts there and gives null.
    const start = Number(planningCursor ?? 0)
    const workspace_id = config.headers.get('x-workspace-id') as string
    const fitting = songs[workspace_id]!.filter(id => !query.id || query.id === id)
    // Any projection leaves out `words`, so a row without them shows that it came from a list that
    // read only some fields.
    const rows = fitting.slice(start, start + limit).map(id => ({
      id,
      title: id,
      workspace_id,
      record_revision: '2026-01',
      ...(!projection && { words: `La ${id}` }),
    }))
    const hasMore = start + limit < fitting.length
    const data = { rows, hasMore, next: hasMore ? String(start + limit) : null }
    return { status: 200, data }
  }
})
afterEach(() => {
  httpClient.transport = transport
  sessionStorage.clear()
  localStorage.clear()
})
// Called once for the whole module, because its listeners on `window` are not removed again: a
// call in each test would handle every change several times.
followChanges()

/**
 * `memo` skips a line whose `song` is the same object, so a title is added here only when its
 * record has become a new object or its line is new.
 */
const drawn: string[] = []
const Line = memo(({ song }: { song: RecordOf<'Song'> }) => {
  drawn.push(song.title)
  return <li>{song.title}</li>
})
const Songs = ({ isWhole }: { isWhole?: boolean }) => (
  <ul>
    {useRecords('Song', { sort: 'title', limit: 2 }, { isWhole }).records.map(song => (
      <Line key={song.id} song={song} />
    ))}
  </ul>
)
const Title = ({ id }: { id?: string }) => {
  const { record, isLoading } = useRecord('Song', id)
  return <h1>{record?.title ?? (isLoading ? 'Loading' : 'None')}</h1>
}
const lines = () => screen.queryAllByRole('listitem').map(line => line.textContent)

test('a list shows all its pages, draws only what changes, and goes along to another workspace', async () => {
  render(<Songs isWhole />)
  await screen.findByText('Calm')
  expect(drawn).toEqual(['Air', 'Blue', 'Calm'])

  // The record holds only the changed field and is laid over the one in the list. `Bright` still
  // sorts between `Air` and `Calm`, so the line keeps its place.
  await act(async () =>
    publishEntityChange('Song', 'updated', { id: 'Blue', title: 'Bright' } as { id: string }, 'optimistic', '1'),
  )
  expect(lines()).toEqual(['Air', 'Bright', 'Calm'])
  // The first three entries are from the first drawing. One more means that `Air` and `Calm` have
  // stayed the same objects.
  expect(drawn.slice(3)).toEqual(['Bright'])

  // `Songs` names no workspace, so its list has to follow the active one.
  act(() => setActiveWorkspaceId('garage'))
  await screen.findByText('Noise')
  expect(lines()).toEqual(['Noise'])
})

test('a record that a list has loaded is there at once, and without an id there is none', async () => {
  // As the fourth song, `Dusk` is beyond the first page of two, and without `isWhole` the list
  // does not go on to it. So `Air` is known when the title asks for it, and `Dusk` has to load.
  songs.studio!.push('Dusk')
  const view = render(<Songs />)
  await screen.findByText('Air')
  view.rerender(<Title id="Air" />)
  expect(screen.getByRole('heading').textContent).toBe('Air')
  view.rerender(<Title id="Dusk" />)
  expect(screen.getByRole('heading').textContent).toBe('Loading')
  await screen.findByText('Dusk')
  view.rerender(<Title />)
  expect(screen.getByRole('heading').textContent).toBe('None')
})

test('what a list has read without its long fields is no whole record, also while a change of it is on its way', async () => {
  songs.studio = ['Dawn']
  const parts: unknown[] = []
  const Row = () => useRecords('Song', { projection: 'row' }).records.map(({ id, title }) => <li key={id}>{title}</li>)
  const Editor = () => {
    const { record, known } = useRecord('Song', 'Dawn')
    // Collected while drawing, so that a partial record is caught even if it is given for a single
    // render and then replaced.
    if (record && !record.words) parts.push(record)
    return <h1>{record?.words ?? known?.title}</h1>
  }
  const view = render(<Row />)
  await screen.findByText('Dawn')
  await act(async () =>
    publishEntityChange('Song', 'updated', { id: 'Dawn', title: 'Dusky' } as { id: string }, 'optimistic', '2'),
  )
  view.rerender(<Editor />)
  // Read before anything is awaited: the title can only come from `known`, which already has to
  // include the expected change.
  const early = screen.getByRole('heading').textContent
  await screen.findByText('La Dawn')
  expect([parts, early]).toEqual([[], 'Dusky'])
})
