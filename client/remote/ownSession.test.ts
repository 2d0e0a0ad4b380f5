import { beforeEach, expect, test, vi } from 'vitest'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'

const enter = (id: string) => rememberSessionUser({ id, email: `${id}@example.com` } as Account)
/** As the page finds it when it is loaded anew. */
async function load() {
  vi.resetModules()
  const { runAccountCleanups } = await import('#client/core/session/accountCleanup.ts')
  return { ...(await import('#client/remote/ownSession.ts')), runAccountCleanups }
}
beforeEach(() => {
  sessionStorage.clear()
  enter('ada')
})

test('a remote session goes on after a reload, but not for the next person in this tab', async () => {
  const { ownSession } = await load()
  ownSession.set({ id: 'desk', code: '123' })
  expect((await load()).ownSession.get()).toEqual({ id: 'desk', code: '123' })
  enter('bea')
  expect((await load()).ownSession.get()).toBeUndefined()
})

test('whoever signs out leaves no remote session behind, and whoever only has to sign in again goes on', async () => {
  const { ownSession, runAccountCleanups } = await load()
  ownSession.set({ id: 'desk' })
  await runAccountCleanups({ accountId: 'ada', mayReturn: true })
  expect(ownSession.get()).toEqual({ id: 'desk' })
  await runAccountCleanups({ accountId: 'ada', byChoice: true })
  expect([ownSession.get(), sessionStorage.length]).toEqual([undefined, 0])
})
