/*
 * Checks how search results are addressed, grouped, labelled and ranked, without rendering
 * anything. One helper builds results with fixed ids, so the expected addresses can be written out
 * in full. Most cases call pure functions; the one about task pages loads its modules afresh,
 * because page registration is state shared within a module.
 */
import { expect, test, vi } from 'vitest'
import { findActions, visibleFirst } from '#client/shell/search/findActions.ts'
import { groupSearchResults } from '#client/shell/search/groupSearchResults.ts'
import { searchResultPresentation } from '#client/shell/search/presentation.ts'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import type { SearchResult, SearchResultKind } from '#common/search/results.ts'

/**
 * Kind and entity are plain strings here and the kind is cast, so that tests can also pass what
 * the types do not know, such as “comet”. The fields come last and override the defaults.
 */
const result = (kind: string, entity: string, fields: Partial<SearchResult> = {}): SearchResult => ({
  kind: kind as SearchResultKind,
  entity,
  entity_id: '7',
  workspace_id: 'w',
  title: 'Title',
  ...fields,
})

// The first three differ only in the root: none, the message itself, and another message. Only the
// last of them adds a thread to the address.
test.each<[address: string, result: SearchResult]>([
  ['/Chat?channel=c&message=m', result('message', 'ChatMessage', { channel_id: 'c', message_id: 'm' })],
  [
    '/Chat?channel=c&message=m',
    result('message', 'ChatMessage', { channel_id: 'c', message_id: 'm', root_message_id: 'm' }),
  ],
  [
    '/Chat?channel=c&thread=r&message=m',
    result('message', 'ChatMessage', { channel_id: 'c', message_id: 'm', root_message_id: 'r' }),
  ],
  ['/Chat?channel=7', result('channel', 'ChatChannel')],
  ['/CRM?section=quotes&record=7', result('crm_record', 'CrmRecord', { record_kind: 'QUOTE' })],
  ['/CRM', result('crm_record', 'CrmRecord', { record_kind: 'CALL' })],
  ['/Home', result('crm_customer', 'CrmCompany')],
  ['/Documents?workspace=w&file=7', result('document', 'DocumentEntry')],
  ['/Documents?workspace=w&node=7', result('document', 'DocumentFolder')],
  ['/Members?search=bea%40example.com', result('person', 'User', { email: 'bea@example.com' })],
  ['/ListView?list_id=7', result('location', 'List')],
  ['/Spaces', result('location', 'Space')],
  ['/Clips?clip=c', result('clip', 'ScreenClipSummary', { clip_id: 'c' })],
  ['/Calendar?event=7&at=2026-03-01', result('event', 'CalendarExternalEvent', { due: '2026-03-01' })],
  ['/Home', result('other', 'Comet')],
  ['/Meet?meeting=7', result('meeting', 'Meeting')], // of a series, the next date
  [
    '/Meet?meeting=m&details=1',
    result('other', 'CallTranscript', { shown_in: { kind: 'meeting', entity: 'Meeting', entity_id: 'm' } }),
  ],
])('%s shows %o', (address, found) => {
  // Compares the whole text, so the order and the encoding of the parameters count too.
  expect(searchResultPath(found)).toBe(address)
})

test('a task opens in its list until it has a page of its own', async () => {
  vi.resetModules() // other tests in this process may have such a page
  // Both modules are imported after the reset, so they share one new registry. The
  // searchResultPath imported at the top would still look into the old one.
  const { registerPages } = await import('#client/core/navigation/pageRegistry.ts')
  const { searchResultPath } = await import('#client/shell/shared/searchResultPath.ts')
  const task = result('task', 'Task', { list_id: 'plans' })
  expect(searchResultPath(task)).toBe('/ListView?list_id=plans')
  // The path is worked out at each call, so the same task gets another address as soon as the page
  // is registered.
  registerPages({ TaskPermalink: async () => ({ default: () => null }) })
  expect(searchResultPath(task)).toBe('/TaskPermalink?task_id=7')
})

test('results stand under their headings, and what nobody here knows comes last', () => {
  // Given in the reverse of the expected order, so the order of the headings has to come from the
  // grouping.
  const results = [result('comet', 'Comet'), result('location', 'List'), result('task', 'Task')]
  expect(groupSearchResults(results).map(({ key }) => key)).toEqual(['task', 'location', 'other'])
  // The message has a root other than itself, which makes it a reply.
  const types = [...results, result('message', 'ChatMessage', { message_id: 'm', root_message_id: 'r' })]
  expect(types.map(each => searchResultPresentation(each).type)).toEqual(['other', 'list', 'task', 'reply'])
})

// Words may come in any order and case, but only their beginnings count, so “ask” finds nothing.
// “tasks” finds only “My Tasks”, since “task” does not begin with it.
test.each([
  ['new task', ['create']],
  ['TASK cre', ['create']],
  ['my', ['mine']],
  ['tasks', ['mine']],
  ['ask', []],
])('“%s” finds the actions %o by what people call them', (query, keys) => {
  const rows = [
    { key: 'create', title: 'Create task', names: ['New task'] },
    { key: 'mine', title: 'My Tasks' },
  ].map(row => ({ ...row, icon: null, choose() {} }))
  const found = findActions([{ key: 'actions', rows }], query)
  expect(found.flatMap(group => group.rows.map(({ key }) => key))).toEqual(keys)
})

test('Enter opens what people read, not what also has that name', () => {
  // Each row has its title as key, so the expected list reads as what people would see.
  const row = (title: string, ...names: string[]) => ({ key: title, title, names, icon: null, choose() {} })
  const groups = [
    { key: 'actions', rows: [row('Language', 'Settings')] },
    { key: 'pages', rows: [row('Roles', 'Settings'), row('Settings')] },
  ]
  // “Settings” is the only title that begins with “sett”. It moves ahead of Roles within its
  // group, and that group then moves ahead of the actions, where Language matches by its other
  // name only.
  expect(visibleFirst(groups, 'sett').flatMap(({ rows }) => rows.map(({ key }) => key))).toEqual([
    'Settings',
    'Roles',
    'Language',
  ])
})
