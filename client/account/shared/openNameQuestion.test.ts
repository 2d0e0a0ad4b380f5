import { expect, test } from 'vitest'
import { putNameOff } from '#client/account/shared/openNameQuestion.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'

test('that somebody would rather give their name later stays on the device only as long as they do', async () => {
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  const before = localStorage.length
  putNameOff()
  await runAccountCleanups({ accountId: 'ada', mayReturn: true })
  expect(localStorage.length).toBe(before + 1)
  await runAccountCleanups({ accountId: 'ada', byChoice: true })
  expect(localStorage.length).toBe(before)
})
