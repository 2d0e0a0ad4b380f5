import { afterEach, expect, test } from 'vitest'
import { createSecureTokenStore } from '#client/core/session/createSecureTokenStore.ts'

afterEach(() => localStorage.clear())

/** A shell's store, which can be locked. */
function openShell(token = '') {
  const shell = {
    token,
    isLocked: false,
    async getToken() {
      if (shell.isLocked) throw new Error('locked')
      return { token: shell.token }
    },
    async setToken(next: { token: string }) {
      await new Promise(resolve => setTimeout(resolve, next.token.length)) // a short one would overtake a long one
      if (shell.isLocked) throw new Error('locked')
      shell.token = next.token
    },
  }
  return shell
}

test('the session of the last start comes back, once the phone gives it out', async () => {
  const shell = openShell('ada-1')
  const store = createSecureTokenStore(shell)
  shell.isLocked = true
  await expect(store.initialize()).rejects.toThrow('locked')
  expect(store.get()).toBe('')
  shell.isLocked = false
  await Promise.all([store.initialize(), store.initialize()])
  expect(store.get()).toBe('ada-1')
})

test('a token from an older version moves into the secure store, and is not lost if that fails', async () => {
  const shell = openShell()
  localStorage.setItem('access_token', ' ada-1 ')
  shell.setToken = () => Promise.reject(new Error('full'))
  await expect(createSecureTokenStore(shell).initialize()).rejects.toThrow('full')
  expect(localStorage.getItem('access_token')).toBe(' ada-1 ')

  const roomy = openShell()
  const store = createSecureTokenStore(roomy)
  await store.initialize()
  expect([store.get(), roomy.token, localStorage.length]).toEqual(['ada-1', 'ada-1', 0])
})

test('who signs in while the old session is still being read stays signed in, and the last write is kept', async () => {
  const shell = openShell('old')
  const store = createSecureTokenStore(shell)
  const restored = store.initialize()
  void store.set('a much longer token')
  await Promise.all([restored, store.set('bea-1')])
  expect([store.get(), shell.token]).toEqual(['bea-1', 'bea-1'])
})
