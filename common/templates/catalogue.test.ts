import { expect, test } from 'vitest'
import { languages } from '#common/core/text/language.ts'
import { BUILTIN_STATUS_TEMPLATES } from '#common/tasks/statusTemplates.ts'
import { catalogueItems, type ListTemplate, TEMPLATE_KINDS } from '#common/templates/catalogue.ts'
import { starterTaskRows } from '#common/templates/starterTaskRows.ts'
import { addToDraft, toTaskInitialValues } from '#common/templates/taskTemplates.ts'

const lists = (language: (typeof languages)[number]) => catalogueItems('list', language) as ListTemplate[]
const now = new Date('2026-03-30T22:30:00Z')

test('every template is there in each language, with a name of its own and all that its tasks need', () => {
  for (const kind of TEMPLATE_KINDS) {
    const [english, ...others] = languages.map(language => catalogueItems(kind, language))
    expect(new Set(english!.map(({ id }) => id)).size).toBe(
      { workspace: 9, space: 9, list: 27, task: 18, form: 4, event: 5 }[kind],
    )
    for (const items of others) {
      expect(items.map(({ id }) => id)).toEqual(english!.map(({ id }) => id))
      expect(new Set(items.map(({ name }) => name)).size).toBe(items.length)
      expect(items.filter(({ name }, at) => name === english![at]!.name)).toEqual([])
    }
  }
  for (const { tasks, taskDescriptions, examples } of languages.flatMap(lists)) {
    expect([new Set(tasks).size, taskDescriptions.length, examples.length]).toEqual([6, 6, 6])
    expect(taskDescriptions.every(Boolean)).toBe(true)
  }
})

test('a list of bugs is a board, whatever the other lists of its kind are', () => {
  const found = lists('fa').filter(({ aliases }) => aliases?.includes('Bug Tracker'))
  expect(found).toMatchObject([{ id: 'software-1', view: 'board' }])
})

test.each(BUILTIN_STATUS_TEMPLATES.map(({ id, statuses }) => [id, statuses] as const))(
  'the statuses of a set have a color each, and say how far a task is: %s',
  (_, statuses) => {
    const progress = statuses.map(status => Number(status.progress))
    expect(progress).toEqual(progress.toSorted((one, other) => one - other))
    expect([progress[0], progress.at(-1)]).toEqual([0, 100])
    expect(statuses.filter(({ color }) => !color)).toEqual([])
  },
)

const statuses = {
  normal: [
    { value: 'done', group: 'done' },
    { value: 'todo', group: 'not_started' },
    { value: 'doing', group: 'active' },
  ],
  'without a beginning': [
    { value: 'done', group: 'done' },
    { value: 'odd', group: '' },
  ],
  'all closed': [{ value: 'closed', group: 'closed' }],
  none: [],
}
test.each([
  ['normal', 'todo', 'doing'],
  ['without a beginning', 'odd', 'odd'],
  ['all closed', 'closed', 'closed'],
  ['none', 'todo', 'todo'],
] as const)('the tasks of a template take turns in the statuses of their list: %s', (name, opening, working) => {
  const rows = starterTaskRows(lists('en')[0]!, statuses[name], now)
  expect(rows.map(({ status }) => status)).toEqual([opening, working, opening, working, opening, working])
})

test('its dates count from today, and only a list on a time line says when tasks begin', () => {
  const [first] = starterTaskRows(
    lists('en').find(({ id }) => id === 'startup-1')!,
    [],
    now,
  )
  expect(first).toMatchObject({
    start_date: '2026-03-31',
    due_date: '2026-04-02',
    custom_fields_values: { 'decision-date': '2026-04-07' },
  })
  expect(starterTaskRows(lists('en')[0]!, [], now)[0]).not.toHaveProperty('start_date')
})

test('a new task begins with what its template says, and a saved one without words with its name', () => {
  const [, task] = catalogueItems('task', 'en')
  expect(toTaskInitialValues(task!, now)).toMatchObject({ title: task!.name, priority: 'high', due_date: '2026-04-04' })
  const saved = {
    id: 'a',
    kind: 'task',
    name: 'Visit',
    description: 'Ask twice',
    fields: [],
    lists: [],
    tasks: [],
  } as const
  const values = (data: object) =>
    toTaskInitialValues({ ...saved, fields: [], lists: [], tasks: [], savedId: 'a', data })
  expect(values({ title: '', tags: [], priority: null })).toEqual({ title: 'Visit', description: 'Ask twice' })
  expect(values({ title: 'Call', description: 'Soon', tags: ['x'] })).toEqual({
    title: 'Call',
    description: 'Soon',
    tags: ['x'],
  })
})

test('a task that is being written keeps what somebody has chosen, and gets the rest from a template', () => {
  const template = {
    title: 'Visit',
    description: 'Ask twice',
    priority: 'normal',
    due_date: '2030-05-01',
    tags: ['x'],
    custom_fields_values: { channel: 'Fair', budget: 'Small' },
  }
  const draft = {
    title: ' ',
    description: 'Bring tea',
    due_date: '2030-04-01',
    tags: [],
    custom_fields_values: { channel: '' },
  }
  expect({ ...draft, ...addToDraft(draft, template) }).toEqual({
    title: 'Visit',
    description: 'Bring tea\n\nAsk twice',
    priority: 'normal',
    due_date: '2030-04-01',
    tags: ['x'],
    custom_fields_values: { channel: '', budget: 'Small' },
  })
})
