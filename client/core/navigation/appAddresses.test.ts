/*
 * Checks how an application and a page become an address, and how a host leads back to a page. The
 * result depends on the configured domains and on where the person is now, so most tests pass
 * both: `domains` for an installation with two domains, and `at` for the current address. An empty
 * text means that there is no such address or no reason to move.
 */
import { expect, test } from 'vitest'
import { createAppAddresses } from '#client/core/navigation/appAddresses.ts'
import { createHostPages, type ProductDomains } from '#client/core/navigation/productHosts.ts'
import { createTaskAddresses } from '#client/core/navigation/taskAddresses.ts'

const domains: ProductDomains = {
  primary: 'one.test',
  alternate: 'two.test',
  tasksOrigin: 'https://tasks.one.test/',
  hasPerAppHosts: false,
}
const at = (address: string) => new URL(address)

test('without domains of its own, an installation keeps every page at its one address', () => {
  const none: ProductDomains = { primary: '', alternate: '', tasksOrigin: '', hasPerAppHosts: false }
  const addresses = createAppAddresses(none)
  const here = at('https://work.example/Lists')
  // A link within the installation stays relative, while the canonical address below carries the
  // current origin, so that it also works when sent elsewhere.
  expect(addresses.appPageUrl('chat', 'Chat?channel=7', here)).toBe('/Chat?channel=7')
  expect(addresses.canonicalAppUrl('tasks', 'TaskPermalink?task_id=7', here)).toBe(
    'https://work.example/TaskPermalink?task_id=7',
  )
  expect(addresses.canonicalAppUrl('unknown', 'Chat', here)).toBe('')
  // With no host set for tasks, a code is recognised on the installation's own host.
  expect(createTaskAddresses(none).taskCodeFromTasksHost('/ABC-12', 'work.example')).toBe('ABC-12')
  expect(addresses.appHostRedirectUrl('Chat', here)).toBe('')
})

// A page is named in the path unless its host stands for it, and then only the query is left:
// `CRM?section=reports` is `/?section=reports` on the CRM's host. On the tasks host the root
// belongs to `Dashboards`, so the inbox needs `/Inbox`. The current domain is kept, and localhost
// gets relative addresses.
test.each([
  [
    'a page of the CRM, from the chat',
    'crm',
    'CRM?section=reports',
    'https://chat.one.test/',
    'https://tasks.one.test/CRM?section=reports',
  ],
  ['the same, where it lives', 'crm', 'CRM?section=reports', 'https://crm.one.test/', '/?section=reports'],
  ['the page that its host stands for', 'workspace', 'Dashboards?id=7', 'https://tasks.one.test/MyTasks', '/?id=7'],
  ['the inbox keeps its name', 'home', '', 'https://tasks.one.test/', '/Inbox'],
  [
    'the chat, which has moved to its own host',
    'chat',
    'Chat?channel=7',
    'https://tasks.one.test/',
    'https://chat.one.test/?channel=7',
  ],
  [
    'under the other domain',
    'email',
    'WorkspaceEmail',
    'https://chat.two.test/',
    'https://app.two.test/WorkspaceEmail',
  ],
  ['in development', 'chat', 'Chat', 'http://localhost:3000/', '/Chat'],
])('%s has an address of its own from everywhere', (_, app, page, here, address) => {
  expect(createAppAddresses(domains).appPageUrl(app, page, at(here))).toBe(address)
})

// The third value is empty where the page may stay. A move takes the query and the fragment along,
// as `?day=7#now` shows.
test.each([
  ['Calendar', 'https://meet.one.test/Calendar?day=7#now', 'https://tasks.one.test/Calendar?day=7#now'],
  ['Settings', 'https://chat.one.test/Settings', ''],
  ['MyTasks', 'https://tasks.one.test/MyTasks', ''],
  ['CRM', 'http://localhost:3000/CRM', ''],
])('%s opened at %s moves to "%s"', (page, here, address) => {
  expect(createAppAddresses(domains).appHostRedirectUrl(page, at(here))).toBe(address)
})

test('links to tasks lead to the host of the tasks, whoever sends them', () => {
  const { canonicalAppUrl, isOtherAppUrl } = createAppAddresses(domains)
  const here = at('https://chat.two.test/')
  // Unlike the page addresses above, this one leaves the current domain: from `two.test` it still
  // leads to the configured `tasksOrigin`.
  expect(canonicalAppUrl('tasks', '/ABC-12', here)).toBe('https://tasks.one.test/ABC-12')
  expect(canonicalAppUrl('home', 'Dashboards?id=7', here)).toBe('https://tasks.one.test/?id=7')
  expect(isOtherAppUrl('https://app.two.test/Inbox', here)).toBe(true)
  // A relative address, a foreign site and a text that is no valid URL all count as not ours, and
  // the last must not throw.
  expect(['/Inbox', 'https://example.com/', 'https://'].map(address => isOtherAppUrl(address, here))).toEqual([
    false,
    false,
    false,
  ])
})

// Spaces, capitals, the final dot and the port are ignored when a host is compared.
// `chat.notlocalhost` shows that the ending has to match as a whole label, not merely as letters.
test.each([
  [' Chat.ONE.test.:8080 ', 'Chat'],
  ['docs.two.test', ''],
  ['mail.localhost', 'WorkspaceEmail'],
  ['app.localhost', ''],
  ['chat.notlocalhost', ''],
])('the host "%s" stands for "%s"', (host, page) => {
  expect(createHostPages(domains).pageForHost(host)).toBe(page)
})
