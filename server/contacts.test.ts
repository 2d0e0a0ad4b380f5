import { beforeEach, expect, test } from 'vitest'
import account from '#server/account/feature.ts'
import { servePhoneVerification } from '#server/account/shared/servePhoneVerification.ts'
import { changePassword, readAccount } from '#server/core/accounts/accounts.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import { feature } from '#server/core/feature.ts'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { ageCodes, endCodes, password } from '#tests/people.ts'

// Checking a code is slow on purpose.

const notifications = feature({}, f => servePhoneVerification(f, c => readAccount(c.queries, c.caller.account)))
const { call, database, folder } = await openTestDoor([account, roles, workspaces, spaces, notifications], {
  SMS: 'files',
})
beforeEach(() => ageCodes(database, 20))

/** Changes an address or number as the screen does, and answers what the server says of it then. */
async function verifyContact(person: string, channel: 'email' | 'sms', destination: string, known?: string) {
  const start = { contact: { channel, destination }, password: known }
  const challenge = await call(person, 'POST /auth/security/contacts/start', start)
  if (typeof challenge === 'string') return challenge
  const [kind, to] = channel === 'sms' ? (['sms', '+90'] as const) : (['mails', destination.toLowerCase()] as const)
  const { code } = await readMail(folder, to, kind)
  return call(person, 'POST /auth/security/contacts/verify', { challenge_token: challenge.challengeToken, code })
}

async function stepUp(person: string, address = `${person}@example.com`) {
  const { challengeToken: challenge_token } = await call(person, 'POST /auth/security/step-up')
  await call(person, 'POST /auth/security/send', { challenge_token, channel: 'email' })
  const { code } = await readMail(folder, address)
  expect(await call(person, 'POST /auth/security/step-up/verify', { challenge_token, code })).toEqual({})
}

test('the first contact needs the password, and each further one a code that went to an earlier one', async () => {
  const own = 'bea@example.com'
  expect(await verifyContact('bea', 'email', own, '')).toBe('400 PASSWORD_REQUIRED')
  expect(await verifyContact('bea', 'email', own, 'Wrong-1')).toBe('400 WRONG_PASSWORD')
  expect(await verifyContact('bea', 'email', own, password)).toMatchObject({ email: own, emailVerified: true })

  const number = '+905320001122'
  expect(await verifyContact('bea', 'sms', number, password)).toBe('403 STEP_UP_REQUIRED')
  await ageCodes(database, 5)
  await stepUp('bea')
  expect(await verifyContact('bea', 'sms', '۰۰۹۰ ۵۳۲ ۰۰۰ ۱۱ ۲۲')).toMatchObject({ phone: number, phoneVerified: true })
  const { methods } = await call('bea', 'POST /auth/security/step-up')
  expect(methods).toMatchObject([{ channel: 'email' }, { channel: 'sms', maskedDestination: '+90••••••••22' }])

  // The same number written in another way stays verified.
  await call('bea', 'POST /auth/user/update', { phone: '0532 000 11 22' })
  expect(await call('bea', 'GET /auth/security')).toMatchObject({ phoneVerified: true })
  await call('bea', 'POST /auth/user/update', { phone: '0532 000 11 23' })
  expect(await call('bea', 'GET /auth/security')).toMatchObject({ phone: '0532 000 11 23', phoneVerified: false })
})

test('codes go to few new numbers a day, and to none of them again and again', async () => {
  const ask = async (person: string, phone: string) => {
    await endCodes(database)
    return call(person, 'POST /notifications/sms/verification/request', { phone })
  }
  await stepUp('gil')
  const asked = []
  for (let number = 10; number <= 20; number++) asked.push(await ask('gil', `+9053200033${number}`))
  expect(asked.map(answer => answer.sent ?? answer)).toEqual([...Array<true>(10).fill(true), '429 TOO_MANY_CODES'])

  const victim = '+905320004444'
  const sent = []
  for (const person of ['bea', 'una']) {
    await stepUp(person)
    for (let time = 0; time < 6; time++) sent.push(await ask(person, victim))
  }
  expect(sent.filter(answer => answer.sent)).toHaveLength(10)
  expect(sent.at(-1)).toBe('429 TOO_MANY_CODES')
})

test('a new address takes over all that the old one stood for, and warns there', async () => {
  const list = await call('ada', 'POST /entities/Space', {
    name: 'Secret',
    is_private: true,
    member_emails: ['ada@example.com'],
  })
  await stepUp('ada')
  expect(await verifyContact('ada', 'email', 'gil@example.com')).toBe('409 ADDRESS_TAKEN')
  expect(await verifyContact('ada', 'email', 'Ada@New.example')).toMatchObject({ email: 'ada@new.example' })
  expect((await readMail(folder, 'ada@example.com')).text).toContain('ada@new.example')

  // She still owns the workspace, and what she has made is still hers.
  expect(await call('ada', 'GET /workspaces/workspace')).toMatchObject({ owner_email: 'ada@new.example' })
  expect(await call('ada', `GET /entities/Space/${list.id}`)).toMatchObject({
    created_by: 'ada@new.example',
    member_emails: ['ada@new.example'],
  })
  expect(await call('', 'POST /auth/login', { email: 'ada@new.example', password })).toMatchObject({
    user: { id: 'ada' },
  })
  expect(await call('', 'POST /auth/login', { email: 'ada@example.com', password })).toMatch('SIGN_IN_REFUSED')
})

test('two-step sign-in is switched with the password and a code', async () => {
  const enable = (password?: string) => call('gil', 'POST /auth/security/enabled', { enabled: true, password })
  expect(await enable(password)).toBe('403 STEP_UP_REQUIRED')
  await stepUp('gil')
  expect(await enable()).toBe('400 PASSWORD_REQUIRED')
  expect(await enable('Wrong-1')).toBe('400 WRONG_PASSWORD')
  expect(await enable(password)).toMatchObject({ twoFactor: true })
})

test('whoever signs in through their company has no password, and a code is enough', async () => {
  await changePassword(database, 'una', noPassword, { except: 'una' })
  const enable = () => call('una', 'POST /auth/security/enabled', { enabled: true })
  expect(await enable()).toBe('403 STEP_UP_REQUIRED')
  await stepUp('una')
  expect(await enable()).toMatchObject({ twoFactor: true, hasPassword: false })
  const change = { current_password: '', new_password: 'Better-1' }
  expect(await call('una', 'POST /auth/user/password', change)).toEqual({})
  expect(await call('una', 'GET /auth/security')).toMatchObject({ hasPassword: true })
})
