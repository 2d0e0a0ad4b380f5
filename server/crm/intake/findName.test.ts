import { expect, test } from 'vitest'
import { formStarters } from '#common/forms/starters.ts'
import { findName } from '#server/crm/intake/findName.ts'

test.each([
  ['Full name', 'Project name'],
  ['Name *', 'Name of the event'],
  ['What is your name?', 'Company name'],
  ['نام و نام‌خانوادگی', 'نام پروژه'],
  ['نام', 'نام شرکت'],
  ['Adınız ve soyadınız', 'Proje adı'],
  ['İsim', 'Şirket adı'],
])('"%s" asks for the name of a customer, and "%s" before it does not', (label, other) => {
  const answers = [
    { label: other, text: 'Depot' },
    { label, text: 'Çağla Işık' },
  ]
  expect(findName(answers)).toBe('Çağla Işık')
})

test('a form that asks for no name but that of a project has no customer in it', () => {
  const answersTo = (starter: keyof typeof formStarters, language: number) =>
    formStarters[starter].fields.map(([, label]) => ({ label: label[language]!, text: label[language]! }))
  for (const language of [0, 1, 2]) {
    expect(findName(answersTo('project_intake', language))).toBeUndefined()
    expect(findName(answersTo('feedback', language))).toBe(formStarters.feedback.fields[0]![1][language])
  }
})
