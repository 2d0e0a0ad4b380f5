import { expect, test } from 'vitest'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import {
  canonicalStatusGroup,
  findStatusOption,
  humanizeStatusKey,
  statusDisplayLabel,
  statusKey,
} from '#common/tasks/statusVocabulary.ts'

test.each([
  [' In-Progress! ', 'in_progress'],
  ['در حال ۲ بازبینی', 'در_حال_۲_بازبینی'],
  ['—', ''],
])('%j is compared as %j', (text, key) => expect(statusKey(text)).toBe(key))

test.each([
  ['software_review', 'checking'],
  ['closed', 'completed'],
  ['resolved', 'done'],
  ['reopened', 'reopened'],
  ['', ''],
])('%s means %s', (key, group) => expect(canonicalStatusGroup(key)).toBe(group))

test.each([
  ['development_content_review', 'Review'],
  ['kanban-in-progress', 'In Progress'],
  ['content_development_review', 'Development Review'],
  ['Café_1', 'Café_1'],
  ['Waiting for QA', 'Waiting for QA'],
])('%s reads %s', (key, label) => expect(humanizeStatusKey(key)).toBe(label))

const review = { value: 'review', name: 'Second look' }
const completed = { value: 'completed' }
const done = { value: 'done' }
const ideas = { value: 'ideas', group: 'not_started' }

test.each([
  ['by its name', [done, review], 'second-look', review],
  ['by its value, whatever others are called', [{ value: 'done_2', name: 'Done' }, done], 'done', done],
  ['by what it means', [done, review], 'In Review', review],
  ['by what it means, and closed is not done', [done, completed], 'closed', completed],
  ['by its group, where a workflow has its own words', [done, ideas], 'to_do', ideas],
  ['not at all', [done, ideas], 'blocked', null],
])('a task finds its status %s', (_, options, status, found) => {
  expect(findStatusOption(options, { status })).toBe(found)
})

test('a status has the name that people gave it, here or in its list', () => {
  expect(statusDisplayLabel({ value: 'review', name: 'QA' }, [review])).toBe('QA')
  expect(statusDisplayLabel('review', { task: { status_options: [review] } })).toBe('Second look')
  expect(statusDisplayLabel('software_review')).toBe('Review')
  expect(statusDisplayLabel(null)).toBe('')
})

test('only the usual words are translated, not what people call their own statuses', () => {
  const names = (status: Parameters<typeof localizedStatusLabel>[0]) =>
    (['en', 'fa', 'tr'] as const).map(language => localizedStatusLabel(status, language))
  expect(names('software_in_progress')).toEqual(['In Progress', 'در حال انجام', 'Devam Ediyor'])
  expect(names({ value: 'todo', name: 'To do' })).toEqual(['To do', 'برای انجام', 'Yapılacak'])
  expect(names('todo')).toEqual(['To Do', 'برای انجام', 'Yapılacak'])
  expect(names('Waiting for client')).toEqual(['Waiting for client', 'Waiting for client', 'Waiting for client'])
  expect(names({ value: 'done', name: 'Shipped', name_fa: 'ارسال شد' })).toEqual(['Shipped', 'ارسال شد', 'Shipped'])
  expect(names('constructor')).toEqual(['Constructor', 'Constructor', 'Constructor'])
})
