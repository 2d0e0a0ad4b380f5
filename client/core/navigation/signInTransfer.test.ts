import { afterEach, expect, test } from 'vitest'
import { textIn } from '#client/core/navigation/copy.ts'
import { createSignInTransfer } from '#client/core/navigation/signInTransfer.ts'
import { isSignOnReason } from '#common/account/copy.ts'

const { centralSignInUrl, handoffReturnUrl, signInTransferUrl } = createSignInTransfer({
  primary: 'one.test',
  alternate: 'two.test',
  tasksOrigin: 'https://tasks.one.test/',
  hasPerAppHosts: true,
})
const token = 'a'.repeat(43)
afterEach(() => document.documentElement.removeAttribute('lang'))

test.each([
  ['https://crm.one.test/Deals?id=7#notes', 'https://login.one.test/Sso?return=https://crm.one.test/Deals?id=7'],
  ['https://login.one.test/', ''],
  ['https://elsewhere.test/', ''],
  ['http://localhost:3000/', ''],
])('at %s people sign in at "%s"', (here, there) => {
  expect(decodeURIComponent(centralSignInUrl(new URL(here)))).toBe(there)
})

test('the central sign-in learns what the address was about', () => {
  document.documentElement.lang = 'fa'
  const to = (here: string) => Object.fromEntries(new URL(signInTransferUrl(new URL(here))).searchParams)
  expect(to('https://tasks.one.test/invite/a%20b/?workspace=7')).toEqual({
    return: 'https://tasks.one.test/?workspace=7',
    invite: 'a b',
    workspace: '7',
    language: 'fa',
  })
  expect(to('https://chat.one.test/?contact=@ada.l&language=tr')).toMatchObject({ contact: '@ada.l', language: 'tr' })
  expect(to('https://chat.one.test/?contact=@a1')).not.toHaveProperty('contact')
  expect(to('https://crm.one.test/?ririda_sso_attempt=1')).toMatchObject({
    authPreview: '1',
    return: 'https://crm.one.test/',
  })
})

test.each([
  [
    'https://crm.one.test/Deals#notes',
    token,
    `/Deals?ririda_sso_attempt=1#ririda_sso=${token}&ririda_return_fragment=notes`,
  ],
  [`https://crm.one.test/#ririda_sso=${token}`, token, `/?ririda_sso_attempt=1#ririda_sso=${token}`],
  ['https://crm.one.test/#notes', `${token}a`, '/?ririda_sso_attempt=1#notes'],
  ['https://ada:secret@crm.one.test/', token, ''],
  ['https://crm.one.test/sso/', token, ''],
  ['https://elsewhere.test/', token, ''],
  ['http://crm.one.test/', token, ''],
])('%s gets the session at "%s"', (address, given, back) => {
  expect(handoffReturnUrl(address, given)).toBe(back && `https://crm.one.test${back}`)
})

test.each(['en', 'fa', 'tr'] as const)('the sign-in page shows in %s why a transfer has failed', language => {
  expect(isSignOnReason(textIn(language)('Sign-in transfer did not complete. Please sign in again.'))).toBe(true)
})
