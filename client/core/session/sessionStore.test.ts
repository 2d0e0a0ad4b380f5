/*
 * Checks the choice of a workspace, the wait for a switch and the storage fallback against the
 * page's own storages, address and events. Two listeners write moves and choices to be saved into
 * one list, so a test sees their order and also what was not told. Emptying the session storage
 * plays a new tab, while the local storage carries over what the device remembers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { keepIn } from '#client/core/session/deviceStorage.ts'
import { chooseDefaultWorkspace, pickActiveWorkspace, pickWorkspaceToOpen } from '#client/core/session/pickWorkspace.ts'
import {
  claimTab,
  dropActiveWorkspaceChoice,
  getActiveWorkspaceId,
  setActiveWorkspaceId,
  takeWorkspaceIdFromUrl,
} from '#client/core/session/sessionStore.ts'
import { beginWorkspaceSwitch, countRequest } from '#client/core/session/workspaceSwitch.ts'

let heard: string[] = []
const hearMove = ({ detail }: CustomEvent<{ workspaceId: string | null }>) => heard.push(`at ${detail.workspaceId}`)
const hearChoice = ({ detail }: CustomEvent<{ workspaceId: string }>) => heard.push(`save ${detail.workspaceId}`)
/** Another tab of the browser, or its next start. */
const openTab = () => sessionStorage.clear()

beforeEach(() => {
  heard = []
  window.addEventListener('active-workspace-changed', hearMove)
  window.addEventListener('ririda:active-workspace-chosen', hearChoice)
})
// The chosen workspace lives in these storages, so one left behind would be where the next test
// begins.
afterEach(() => {
  window.removeEventListener('active-workspace-changed', hearMove)
  window.removeEventListener('ririda:active-workspace-chosen', hearChoice)
  localStorage.clear()
  sessionStorage.clear()
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('a tab stays where it is, and a new one begins where the person was last', () => {
  setActiveWorkspaceId('studio')
  setActiveWorkspaceId('partner', { tabScoped: true })
  setActiveWorkspaceId('partner-2') // goes on from there, still only in this tab
  expect(getActiveWorkspaceId()).toBe('partner-2')
  openTab()
  expect(getActiveWorkspaceId()).toBe('studio')
  // The read before has copied "studio" into the tab, so the tab no longer needs the device's
  // copy. With that gone, nothing is left to fall back on once "bea" takes over the tab from
  // "ada".
  localStorage.clear()
  expect(getActiveWorkspaceId()).toBe('studio')
  claimTab('ada')
  claimTab('bea')
  expect(getActiveWorkspaceId()).toBe('')
})

test('a move is told once, and each choice of a person is saved', () => {
  setActiveWorkspaceId('studio', { explicit: true })
  setActiveWorkspaceId('studio', { explicit: true })
  setActiveWorkspaceId('partner', { explicit: true, sync: false })
  setActiveWorkspaceId('quiet', { notify: false })
  // The tab is at "quiet" by now, so dropping "studio" does nothing. The next call clears the
  // choice and tells null, and the last finds none to clear.
  dropActiveWorkspaceChoice('studio')
  dropActiveWorkspaceChoice()
  dropActiveWorkspaceChoice()
  expect(heard).toEqual(['at studio', 'save studio', 'save studio', 'at partner', 'at null'])
  expect(getActiveWorkspaceId()).toBe('')
})

test('a link leads its own tab to a workspace, and the address forgets it', () => {
  setActiveWorkspaceId('studio')
  window.history.replaceState({ step: 1 }, '', '/Lists?x=1&ririda_workspace=partner#top')
  // The order counts: the first call takes the id out of the address, so the last one finds
  // nothing.
  expect([takeWorkspaceIdFromUrl(), getActiveWorkspaceId(), takeWorkspaceIdFromUrl()]).toEqual([
    'partner',
    'partner',
    '',
  ])
  expect([window.location.href, window.history.state]).toEqual([
    expect.stringMatching(/\/Lists\?x=1#top$/),
    { step: 1 },
  ])
  window.history.replaceState(null, '', '/?ririda_workspace=partner')
  takeWorkspaceIdFromUrl()
  expect(window.location.href).not.toContain('?')
  // The link marked its choice as the tab's own, so the device still remembers "studio".
  openTab()
  expect(getActiveWorkspaceId()).toBe('studio')
})

test('the workspace to open is the active one, else the last, else the default', () => {
  const [quiet, busy, old] = [
    { id: 'quiet', name: 'Quiet' },
    { id: 'busy', activity_score: 3 },
    { id: 'old', activity_score: 9, is_archived: true },
  ]
  const all = [quiet, busy, old]
  // Nothing is active or remembered yet, and "old" is archived, so its 9 does not count against
  // the 3.
  expect(pickWorkspaceToOpen(all)).toBe(busy)
  setActiveWorkspaceId('quiet')
  setActiveWorkspaceId('elsewhere', { tabScoped: true })
  expect([pickActiveWorkspace(all), pickWorkspaceToOpen(all)]).toEqual([null, quiet])
  expect([chooseDefaultWorkspace([old]), chooseDefaultWorkspace([quiet, old])]).toEqual([null, quiet])
  // The preferred name wins over the higher score, 1 against 3, and is compared without outer
  // spaces or case.
  const liked = { id: 'liked', name: ' Main ', activity_score: 1 }
  expect(chooseDefaultWorkspace([busy, liked], { name: 'main' })).toBe(liked)
})

test('a switch has settled when its requests have, or when that takes too long', async () => {
  vi.useFakeTimers()
  const outcomes: object[] = []
  const begin = async (id: string, timeoutMs?: number) => outcomes.push(await beginWorkspaceSwitch(id, { timeoutMs }))
  void begin(' ')
  void begin('studio')
  void begin('partner')
  const end = countRequest()
  await vi.advanceTimersByTimeAsync(2000)
  expect(outcomes).toEqual([{ skipped: true }, { cancelled: true }])
  end()
  // The switch settles 300 ms after its last request has ended: not yet at 299, but one later.
  await vi.advanceTimersByTimeAsync(299)
  expect(outcomes).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(1)
  expect(outcomes[2]).toEqual({})
  void begin('slow', 200)
  // This request is never ended, so only the limit of 200 ms can finish the switch.
  countRequest()
  await vi.advanceTimersByTimeAsync(1000)
  expect(outcomes[3]).toEqual({ timedOut: true })
})

test.each([
  ['forbidden', { getItem: refuse, setItem: refuse, removeItem: refuse }],
  ['full', { getItem: () => 'old', setItem: refuse, removeItem: vi.fn<() => void>() }],
])('where storage is %s, the page keeps things for itself', (_, storage) => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const kept = keepIn(() => storage as unknown as Storage)
  for (const key of ['mood', 'other']) kept.set(key, 'new')
  // The page's own copy is asked first, otherwise the full storage would answer "old".
  expect(kept.get('mood')).toBe('new')
  expect(warn).toHaveBeenCalledOnce()
})

function refuse(): never {
  throw new DOMException('No', 'QuotaExceededError')
}
