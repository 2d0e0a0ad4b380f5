/*
 * Runs `useHistory` in a small component against a transport that serves a growing list of heats
 * in pages. The test loads the earlier pages by the button, then adds a heat and announces a
 * change, upon which the list has to grow at its top.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { useHistory } from '#client/core/data/useHistory.ts'
import { httpClient } from '#client/core/http/httpClient.ts'

declare module '#common/core/records.ts' {
  interface Records {
    Kettle: { heat: number }
  }
}

const { transport } = httpClient
let heats: number[]
const asked: string[] = []
beforeEach(() => {
  heats = Array.from({ length: 60 }, (_, at) => at)
  httpClient.transport = async config => {
    asked.push(config.url!)
    const { after, limit } = config.params as { after?: string; limit: number }
    // The padding lets ids compare as text in the order of their numbers, which `id < after`
    // needs: without it `2026-9` would come after `2026-10`.
    const all = heats.map(to => ({
      id: `2026-${String(to).padStart(3, '0')}`,
      changed: { heat: { from: to - 1, to } },
    }))
    const rest = all.toReversed().filter(({ id }) => !after || id < after)
    const rows = rest.slice(0, limit).map(row => ({ ...row, created_date: row.id }))
    const hasMore = rest.length > limit
    // `next` is the last id served, and `after` leaves it out: with a limit of 50, one page runs
    // from 59 to 10 and gives `2026-010`, the next from 9 to 0.
    const data = { rows, hasMore, next: hasMore ? rows.at(-1)!.id : null }
    return { status: 200, data }
  }
})
afterEach(() => void (httpClient.transport = transport))

function Heats() {
  const { changes, hasMore, loadMore } = useHistory('Kettle', 'red')
  return (
    <>
      <p>{changes.map(({ changed }) => changed.heat?.to).join(' ')}</p>
      {hasMore && <button onClick={loadMore}>Earlier</button>}
    </>
  )
}

test('a history shows page by page, and goes on by itself', async () => {
  render(<Heats />)
  ;(await screen.findByRole('button')).click()
  await screen.findByText(/^59 .* 1 0$/)
  heats.push(60)
  act(() => emitEntityChange('Kettle', 'updated', null, 'blue'))
  act(() => emitEntityChange('Kettle', 'updated', null, 'red'))
  await screen.findByText(/^60 59 .* 1 0$/)
  // The set folds repeated reads into one, so the test fixes the path but not the number of
  // requests.
  expect(new Set(asked)).toEqual(new Set(['/entities/Kettle/red/history']))
})
