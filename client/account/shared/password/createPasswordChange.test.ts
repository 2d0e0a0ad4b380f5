import { expect, test, vi } from 'vitest'
import { createPasswordChange } from '#client/account/shared/password/createPasswordChange.ts'
import { RequestError } from '#client/core/http/RequestError.ts'

test.each([
  ['the same', 'New-1', 'New-1'],
  ['another one', 'New-2', 'New-2'],
])('after a lost answer whoever tries again with %s has it', async (_, next, stored) => {
  let password = 'Old-1'
  let isLost = true
  const refuse = (code: string) => Promise.reject(Object.assign(new Error(code), { code }))
  const change = vi.fn<(passwords: { current_password: string; new_password: string }) => Promise<void>>(
    async ({ current_password, new_password }) => {
      if (current_password !== password) return refuse('WRONG_PASSWORD')
      if (current_password === new_password) return refuse('SAME_PASSWORD')
      password = new_password
      if (isLost) throw new RequestError('Network Error')
    },
  )
  const changePassword = createPasswordChange(change as never)
  await expect(changePassword('Old-1', 'New-1')).rejects.toThrow('Network Error')
  isLost = false
  await changePassword('Old-1', next)
  expect(password).toBe(stored)
})
