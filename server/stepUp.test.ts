import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { beforeEach, expect, test } from 'vitest'
import account from '#server/account/feature.ts'
import { verified } from '#server/core/accounts/verified.ts'
import { feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { ageCodes, password } from '#tests/people.ts'

const safe = feature({}, f =>
  f.path('POST /safe/open', { input: {}, access: verified, changes: true }, () => ({ gold: 1 })),
)
const { call, database, folder } = await openTestDoor([account, safe])

beforeEach(() => ageCodes(database, 20))

const mails = () => (existsSync(join(folder, 'mails')) ? readdirSync(join(folder, 'mails')) : [])

/** Has a code sent to somebody, and reads it. */
async function ask(person: string) {
  const { challengeToken: challenge_token } = await call(person, 'POST /auth/security/step-up')
  const sending = await call(person, 'POST /auth/security/send', { challenge_token, channel: 'email' })
  const masked = { sent: true, maskedDestination: `${person[0]}•••@example.com` }
  expect(sending).toEqual({ ...masked, resendAfterSeconds: 60, expiresInSeconds: 600 })
  const { code } = await readMail(folder, `${person}@example.com`)
  return { challenge_token, code }
}
const verify = (person: string, answer: object) => call(person, 'POST /auth/security/step-up/verify', answer)
const openSafe = (person: string) => call(person, 'POST /safe/open')
const wrong = (code: string) => (code === '123456' ? '654321' : '123456')

test('what is sensitive waits for a code, which opens it for a while in this session alone', async () => {
  expect(await openSafe('ada')).toBe('403 STEP_UP_REQUIRED')
  const answer = await ask('ada')
  const other = await call('', 'POST /auth/login', { email: 'ada@example.com', password })
  expect(await verify('ada', answer)).toEqual({})
  expect(await openSafe('ada')).toEqual({ gold: 1 })
  expect(await openSafe(other.token)).toBe('403 STEP_UP_REQUIRED')
  await ageCodes(database, 11)
  expect(await openSafe('ada')).toBe('403 STEP_UP_REQUIRED')
})

type Answer = Awaited<ReturnType<typeof ask>>
test.for<[string, (answer: Answer) => unknown, refusal?: string]>([
  ['a wrong code', answer => (answer.code = wrong(answer.code))],
  ['no code', answer => (answer.code = '')],
  ['a code that is too old', () => ageCodes(database, 11)],
  [
    'the code of another challenge',
    async answer => (answer.challenge_token = (await call('ada', 'POST /auth/security/step-up')).challengeToken),
  ],
  ['the code of somebody else', async answer => Object.assign(answer, await ask('bea'))],
  [
    'the right code after too many guesses',
    async answer => {
      const guess = { ...answer, code: wrong(answer.code) }
      await Promise.all(Array.from({ length: 10 }, () => verify('ada', guess)))
    },
    '429 TOO_MANY_ATTEMPTS',
  ],
])('refused: %s', async ([, spoil, refusal = '400 WRONG_CODE']) => {
  const answer = await ask('ada')
  await spoil(answer)
  expect(await verify('ada', answer)).toBe(refusal)
  expect(await openSafe('ada')).toBe('403 STEP_UP_REQUIRED')
})

test('of two who enter a code at the same moment only one gets in, and codes go out once a minute', async () => {
  const answer = await ask('ada')
  const outcomes = await Promise.all([verify('ada', answer), verify('ada', answer)])
  expect(outcomes).toContainEqual({})
  expect(outcomes).toContain('400 WRONG_CODE')
  expect(await verify('ada', answer)).toBe('400 WRONG_CODE')

  const { challengeToken: challenge_token } = await call('bea', 'POST /auth/security/step-up')
  const send = () => call('bea', 'POST /auth/security/send', { challenge_token, channel: 'email' })
  const before = mails().length
  expect(await Promise.all([send(), send()])).toContain('429 CODE_TOO_SOON')
  await expect.poll(() => mails().length).toBe(before + 1)
})
