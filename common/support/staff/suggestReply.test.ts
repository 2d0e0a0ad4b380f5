import { expect, test } from 'vitest'
import { suggestReply } from '#common/support/staff/suggestReply.ts'

const template = (id: string, body: string, more = {}) => ({
  id,
  name: id,
  body,
  category: '',
  language: 'en' as const,
  ...more,
})
const templates = [
  template('export', 'Please choose fewer tasks for the export.'),
  template('invoice', 'You find the invoice in your settings.', { category: 'billing' }),
  template('salam', 'فایل خروجی را دوباره بسازید', { language: 'fa' }),
]
const incidents = [{ id: 'slow', title: 'Slow exports', text: 'The export of large lists takes long today.' }]

test.for([
  ['the closest template', 'My export has no tasks', 'question', 'en', 'export'],
  ['none that is for another category', 'Where is my invoice?', 'question', 'en', undefined],
  ['one of the category', 'Where is my invoice?', 'billing', 'en', 'invoice'],
  ['one in the language of the customer', 'فایل خروجی ناقص است', 'bug', 'fa', 'salam'],
  ['nothing where nothing fits', 'Hello!', 'question', 'en', undefined],
] as const)('an answer begins with %s', ([, question, category, language, id]) => {
  expect(suggestReply(question, category, language, { templates, incidents: [], isLinked: false }).template?.id).toBe(
    id,
  )
})

test('an answer tells of what is wrong with the service, if the question is about that', () => {
  const ask = (question: string, isLinked = false) =>
    suggestReply(question, 'bug', 'en', { templates: [], incidents, isLinked }).reply
  expect([ask('The export of large lists fails'), ask('No sound'), ask('No sound', true)]).toEqual([
    incidents[0]!.text,
    '',
    incidents[0]!.text,
  ])
})
