/*
 * Checks when an open offline pack closes and what survives that, with the HTTP client stubbed and
 * the clock faked where time matters. `offlineCopy` and `offlineEdits` keep their state at module
 * level, so each test starts by clearing both and receiving a fresh pack with one rename and one
 * note. The tests then leave the window, sign out, let time pass or withdraw access, and look at
 * the snapshot and the remaining edits.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { offlineCopy } from '#client/crm/foundation/offline/offlineCopy.ts'
import { offlineEdits } from '#client/crm/foundation/offline/offlineEdits.ts'
import { expectFileDialog } from '#client/crm/foundation/shared/followLeaving.ts'
import type { OfflineRecordItem } from '#common/crm/foundation/offline/offlinePack.ts'

const items = ['spring', 'autumn'].map((id): OfflineRecordItem => ({
  id,
  revision: 1,
  kind: 'DEAL',
  title: id,
  customerName: 'Linden',
  canEdit: true,
}))
/**
 * Answers one request only, so each further fetch needs its own call. The expiry is reckoned when
 * this runs: 60 seconds from the clock of that moment, faked or real.
 */
const answer = (those = items) =>
  vi.spyOn(httpClient, 'request').mockResolvedValueOnce({
    data: {
      data: { format: 'RIRIDA_OFFLINE_RECORDS_V1', packId: 'pack', expiresAt: Date.now() + 60_000, items: those },
    },
  })
/**
 * Gives undefined when no pack is open, which is how the tests recognise a closed copy.
 */
const titles = () => offlineCopy.getSnapshot().pack?.items.map(({ title }) => title)

beforeEach(async () => {
  vi.restoreAllMocks() // an answer that nobody has asked for
  offlineCopy.clear()
  // The answer has to be queued before `receive`, which sends the request.
  answer()
  await offlineCopy.receive('pack')
  // One edit of each operation, because losing access to a record treats a rename and a note
  // differently.
  offlineEdits.change('spring', { operation: 'RENAME', body: 'Spring order' })
  offlineEdits.change('autumn', { operation: 'NOTE', body: 'They want blue' })
})

test('whoever turns to another window leaves nothing open, and goes on with what they have typed', async () => {
  offlineCopy.type('seven boats')
  vi.useFakeTimers()
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  expectFileDialog()
  await vi.advanceTimersByTimeAsync(1500) // a slow device
  window.dispatchEvent(new Event('blur')) // the choice of a file
  // Waiting well past the blur shows that the announced file dialog keeps the pack open, not that
  // closing is merely slow.
  await vi.advanceTimersByTimeAsync(5000)
  expect(titles()).toEqual(['spring', 'autumn'])

  hasFocus.mockReturnValue(true)
  window.dispatchEvent(new Event('blur')) // the browser asks something, and gives the focus back
  await vi.advanceTimersByTimeAsync(1000)
  expect(titles()).toEqual(['spring', 'autumn'])
  hasFocus.mockReturnValue(false)
  // Stands ready so that a fetch would succeed if `receive` went on after the person left. It
  // stays unused, since the pack has closed before the preparation resolves at 2000 ms.
  answer()
  const late = offlineCopy.receive(new Promise(resolve => setTimeout(resolve, 2000, 'pack')))
  window.dispatchEvent(new Event('blur'))
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  await late
  expect(offlineCopy.getSnapshot()).toMatchObject({ passphrase: '', isBusy: false })
  expect(titles()).toBeUndefined()
  expect(offlineCopy.getSnapshot().hasClosed).toBe(true)
  // Edits lie in the drafts and not in the copy's own state, so closing the pack leaves them
  // alone.
  expect(offlineEdits.get('spring')?.body).toBe('Spring order')
})

test('whoever saves the file and turns to another app at once leaves nothing open either', async () => {
  vi.useFakeTimers()
  expectFileDialog({ isSaving: true })
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  document.dispatchEvent(new Event('visibilitychange'))
  // Saving grants a short grace: the pack is still open right after the page is hidden, yet gone
  // within two seconds.
  expect(titles()).toEqual(['spring', 'autumn'])
  await vi.advanceTimersByTimeAsync(2000)
  vi.useRealTimers()
  expect(titles()).toBeUndefined()
})

test('whoever loses the connection while records are prepared can open a file', () => {
  // This promise never settles. Waiting for the server is marked by `isAwaited` alone, so `isBusy`
  // stays false.
  void offlineCopy.receive(new Promise(() => {}))
  expect(offlineCopy.getSnapshot().isBusy).toBe(false)
})

test('a pack closes when it expires, and for whoever signs out', async () => {
  vi.useFakeTimers()
  // The pack from `beforeEach` set its expiry timeout on the real clock, so it is received again
  // under the faked one: open at 59 seconds, closed at 60.
  answer()
  await offlineCopy.receive('pack')
  vi.advanceTimersByTime(59_000)
  expect(titles()).toHaveLength(2)
  vi.advanceTimersByTime(1000)
  vi.useRealTimers()
  expect(titles()).toBeUndefined()

  answer()
  await offlineCopy.receive('pack')
  await runAccountCleanups({ accountId: '', byChoice: true })
  // The cleanup that offlineCopy.ts registers only resets the open copy; the second value checks
  // that the edits are gone as well.
  expect([titles(), offlineEdits.areUnsaved()]).toEqual([undefined, false])
})

test('a record that the person may not read any more goes, but for the note that they have written', async () => {
  answer([])
  await offlineCopy.checkAccess()
  // Both records keep their place in the list, but their titles are blanked.
  expect(titles()).toEqual(['', ''])
  expect(offlineEdits.get('spring')).toBeUndefined()
  expect(offlineEdits.get('autumn')?.body).toBe('They want blue')
})
