import { afterEach, expect, test } from 'vitest'
import { rememberCurrentApp, resolveCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { hasAppShellAffinity, markAppShellAffinity } from '#client/core/navigation/appShell.ts'
import {
  listRecentItems,
  RECENT_ITEMS_LIMIT,
  recentItemFromLocation,
  rememberRecentItem,
} from '#client/core/navigation/recentItems.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'

const hour = 3_600_000
const visitor = { accountId: 'ada', workspaceId: 'studio' }

afterEach(() => {
  history.replaceState(null, '', '/')
  localStorage.clear()
  sessionStorage.clear()
})

test.each([
  ['a little later', visitor, hour, 'chat /Chat'],
  ['the day after', visitor, 13 * hour, 'workspace /'],
  ['in another workspace', { ...visitor, workspaceId: 'other' }, hour, 'workspace /'],
  ['somebody else', { ...visitor, accountId: 'bea' }, hour, 'workspace /'],
])('%s, a page that leads nowhere leads back to %s', (_, who, later, app) => {
  history.replaceState(null, '', '/Chat')
  rememberCurrentApp('Chat', visitor, hour)
  history.replaceState(null, '', '/nowhere')
  const { appId, href } = resolveCurrentApp(who, hour + later)
  expect(`${appId} ${href}`).toBe(app)
})

test('a tab stays within its frame for half a day', () => {
  markAppShellAffinity(hour)
  expect([12, 13, 12].map(hours => hasAppShellAffinity((hours + 1) * hour))).toEqual([true, false, false])
})

test('what was opened last comes first, once, and goes with its owner', async () => {
  const visit = (path: string, page: string) =>
    recentItemFromLocation(new URL(path, 'https://work.example'), page, 'studio')
  for (let id = 0; id < RECENT_ITEMS_LIMIT; id++) rememberRecentItem(visit(`/ListView?list_id=${id}`, 'ListView'))
  rememberRecentItem(visit('/Chat?channel=7', 'Chat'))
  rememberRecentItem(visit('/ListView?list_id=3', 'ListView'))
  expect([visit('/Chat', 'Chat'), rememberRecentItem({ type: 'PAGE', title: 'x', href: '/x' }).length]).toEqual([
    null,
    RECENT_ITEMS_LIMIT,
  ])
  const [first, second] = listRecentItems('studio')
  expect([first, second]).toMatchObject([
    { type: 'LIST', id: '3', title: 'List', href: '/ListView?list_id=3' },
    { type: 'CHANNEL', id: '7', subtitle: 'Chat' },
  ])
  expect(listRecentItems('other')).toEqual([])
  // Links lead to a document in two ways.
  for (const name of ['doc', 'doc_id'])
    expect(visit(`/Docs?${name}=9`, 'Docs')).toMatchObject({ type: 'DOC', id: '9', href: `/Docs?${name}=9` })
  await runAccountCleanups({ accountId: 'ada' })
  expect(listRecentItems()).toEqual([])
})
