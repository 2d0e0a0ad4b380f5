/*
 * Checks drafts from key to storage: whose they are, what a sign-out removes, when they expire,
 * and what is read when an entry or the storage itself is broken. The tests share `localStorage`,
 * which also holds the signed-in user, so it is emptied after each one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { draftKey, listDrafts, readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { keepIn, tabStorage } from '#client/core/session/deviceStorage.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'

const signIn = (id: string) => rememberSessionUser({ id, email: `${id}@example.com` } as Account)
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  localStorage.clear()
})

test('what somebody has typed waits for them alone, until they sign out themselves', async () => {
  signIn('ada')
  // The account goes into the key at this call, so `key` still names Ada's draft after Bea has
  // signed in.
  const key = draftKey('comment', 'task:7')
  writeDraft(key, 'Dear')
  writeDraft(key, 'Dear Bea')
  await runAccountCleanups({ accountId: 'ada' }) // the session has ended
  signIn('bea')
  expect(readDraft(draftKey('comment', 'task:7'))).toBe('')
  writeDraft(draftKey('comment', 'task:7'), 'Hello')
  signIn('ada')
  expect(readDraft(key)).toBe('Dear Bea')
  // The key holds `task%3A7`, so splitting it at colons gives back one id, not two.
  expect(listDrafts('comment')).toEqual([{ ids: ['task:7'], text: 'Dear Bea' }])

  writeDraft(key, 'Dear Gil', tabStorage)
  await runAccountCleanups({ accountId: 'ada', byChoice: true })
  expect([readDraft(key), readDraft(key, tabStorage)]).toEqual(['', ''])
  signIn('bea')
  expect(readDraft(draftKey('comment', 'task:7'))).toBe('Hello')
  // With Bea's draft gone too, anything left of Ada's would show in the count.
  removeDraft(draftKey('comment', 'task:7'))
  expect(localStorage.length).toBe(1) // the session
})

test.for([
  ['nothing', null],
  ['no record', '7'],
  ['no JSON', '{'],
  ['a value that is no text', '{"value":7}'],
])('a draft that holds %s reads as empty', ([, stored]) => {
  if (stored) localStorage.setItem('draft', stored)
  expect(readDraft('draft')).toBe('')
  // Reading removes an entry only when it has expired. An unreadable one stays as it was.
  expect(localStorage.getItem('draft')).toBe(stored)
})

test('a draft is forgotten after some months, and one without a date is not', () => {
  vi.useFakeTimers()
  writeDraft('draft', 'old')
  // Without `updatedAt` the age check is skipped.
  localStorage.setItem('other', '{"value":"kept"}')
  // The fake clock also moves `Date.now()`: 89 days are within the 90 of the lifetime, the 91
  // reached below are not.
  vi.advanceTimersByTime(89 * 24 * 3_600_000)
  expect(readDraft('draft')).toBe('old')
  vi.advanceTimersByTime(2 * 24 * 3_600_000)
  expect([readDraft('draft'), readDraft('other')]).toEqual(['', 'kept'])
  expect(localStorage.getItem('draft')).toBeNull()
})

test.for(['full', 'forbidden'])('where storage is %s, the page keeps the text and says so', async state => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  const storage = keepIn(() => {
    // Here even getting the storage fails, while a full one fails only in `setItem`.
    if (state === 'forbidden') throw new Error('Forbidden')
    const refuse = () => {
      throw new Error('Full')
    }
    return { length: 0, getItem: () => null, setItem: refuse, removeItem: () => {} } as unknown as Storage
  })
  writeDraft('draft', 'Dear Bea', storage)
  expect(readDraft('draft', storage)).toBe('Dear Bea')
  expect(warn).toHaveBeenCalledOnce()
})
