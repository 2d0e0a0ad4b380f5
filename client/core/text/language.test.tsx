import { act, render, screen } from '@testing-library/react'
import { memo } from 'react'
import { afterEach, expect, test, vi } from 'vitest'
import { defineCopy } from '#client/core/text/defineCopy.ts'
import { createLanguageStore, languageStore } from '#client/core/text/languageStore.ts'
import type { Language } from '#common/core/text/language.ts'

const settle = () => new Promise(resolve => setTimeout(resolve))
const ada = { id: 'ada', email: 'ada@example.com' }

/** The application in a browser that has these things stored, and what its server hears. */
function open(stored: Record<string, string> = {}) {
  for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  const save = vi.fn<(language: Language) => Promise<void>>(async () => {})
  const store = createLanguageStore()
  stops.push(store.start(save))
  return { store, save }
}
const stops: (() => void)[] = []

afterEach(() => {
  for (const stop of stops.splice(0)) stop()
  localStorage.clear()
  languageStore.setLanguage('en')
})

test.for<[string, Record<string, string>, Language | null, Language, Language[]]>([
  ['what the account prefers', { language: 'fa' }, 'tr', 'tr', []],
  [
    'what this person chose here, which the account then keeps',
    { language: 'tr', 'language:ada': 'fa' },
    null,
    'fa',
    ['fa'],
  ],
  ['what was chosen before signing in', { language: 'fa-IR' }, null, 'fa', ['fa']],
])('who signs in reads %s', async ([, stored, language_preference, language, saved]) => {
  const { store, save } = open(stored)
  store.enter({ ...ada, language_preference })
  await settle()
  expect(store.getSnapshot().language).toBe(language)
  expect(save.mock.calls.flat()).toEqual(saved)
  expect(localStorage.getItem('language')).toBe(language)
  expect(document.documentElement.dir).toBe(language === 'fa' ? 'rtl' : 'ltr')
})

test('of quick changes the account keeps the last, and a failure is told and can be made up for', async () => {
  const { store, save } = open()
  store.enter({ ...ada, language_preference: 'en' })
  let fail: (reason: Error) => void = () => {}
  save.mockReturnValueOnce(new Promise((_, reject) => (fail = reject)))
  store.toggleLanguage()
  await settle()
  for (const language of ['tr', 'en', 'tr']) store.setLanguage(language)
  fail(new Error('no connection'))
  await settle()
  expect(save.mock.calls.flat()).toEqual(['fa', 'tr'])
  expect(store.getSnapshot()).toEqual({ language: 'tr', languageSaveState: 'saved' })

  save.mockRejectedValueOnce(new Error('no connection'))
  store.toggleLanguage()
  await settle()
  expect(store.getSnapshot()).toEqual({ language: 'en', languageSaveState: 'error' })
  store.retryLanguageSave()
  await settle()
  expect(store.getSnapshot().languageSaveState).toBe('saved')
})

test('a language chosen in another browser shows here as soon as the account says so', () => {
  const store = createLanguageStore()
  store.enter({ ...ada, language_preference: 'en' })
  store.enter({ ...ada, language_preference: 'tr' })
  expect(store.getSnapshot().language).toBe('tr')
})

test('a language chosen in one tab shows in the others', () => {
  const { store } = open({ language: 'en' })
  localStorage.setItem('language', 'tr')
  window.dispatchEvent(new StorageEvent('storage', { key: 'language' }))
  expect(store.getSnapshot().language).toBe('tr')

  // Of two things that the other tab writes, this one may hear before both are there: it takes back neither.
  store.enter({ ...ada, language_preference: 'tr' })
  localStorage.setItem('language', 'fa')
  window.dispatchEvent(new StorageEvent('storage', { key: 'language' }))
  expect(localStorage.getItem('language')).toBe('fa')
})

test('a change of language reaches every text at once', () => {
  const { useText } = defineCopy({ 'Move {0}': ['جابه‌جایی {0}', '{0} öğesini taşı'] })
  const Label = memo(function Label() {
    const t = useText()
    return `${t('Move {0}', 'Ada')}, ${t('Cancel')}`
  })
  render(
    <p>
      <Label />
    </p>,
  )
  const said = () => screen.getByRole('paragraph').textContent
  expect(said()).toBe('Move Ada, Cancel')
  act(() => languageStore.setLanguage('fa'))
  expect(said()).toBe('جابه‌جایی \u2068Ada\u2069, لغو')
})

test('numbers in texts have the digits that an open page lends', () => {
  const { useText } = defineCopy({ 'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'] })
  const Version = () => useText()('Version {0}', 1250)
  const { container } = render(<Version />)
  let takeBack = () => {}
  act(() => void (takeBack = languageStore.lendDigits('arabext')))
  expect(container.textContent).toBe('Version ۱٬۲۵۰')
  act(takeBack)
  expect(container.textContent).toBe('Version 1,250')
})
