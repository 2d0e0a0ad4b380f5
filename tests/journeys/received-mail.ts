import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { mailPassword, startMailHost } from '#tests/mailHost.ts'

let host: Awaited<ReturnType<typeof startMailHost>>
let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  host = await startMailHost()
  server = await openServer({ ...host.settings, PREVIEW_ACCOUNTS: '*' })
})
afterAll(async () => {
  await server.stop()
  await host.stop()
})

/** Connects a mailbox of the mail host, for these accounts together or for Ada alone, and receives all of it. */
async function connect(page: Page, address: string, allowedUserIds: string[] = []) {
  const { imap, smtp } = await host.endpointsOf(address)
  const account = { address, imap: { ...imap, password: mailPassword }, smtp: { ...smtp, password: mailPassword } }
  const kind = allowedUserIds.length ? 'SHARED' : 'PERSONAL'
  const own = { name: address.split('@')[0], kind, allowedUserIds, allowedTeamIds: [] }
  const call = async (name: string, input: object) => {
    const { data } = await ask(page, 'ada', `/functions/${name}`, input)
    return data
  }
  const { connection_id } = await call('saveMailboxConnection', { ...own, account })
  const { verifiedFolders } = await call('verifyMailboxConnection', { connection_id, revision: 1 })
  const chosen = { selectedFolders: verifiedFolders, historySince: '2020-01-01T00:00:00.000Z' }
  await call('saveMailboxConnection', { ...own, ...chosen, id: connection_id, revision: 1 })
  return connection_id as string
}

test('old mail is there, and new mail stands in an open inbox at once', async () => {
  await host.fill('ana@mail.test')
  const ada = await visit('/WorkspaceEmail', { person: 'ada' }, server)
  await connect(ada, 'ana@mail.test')
  await ada.getByText('Işıklar için liste').waitFor()
  await ada.getByRole('button', { name: 'ana@mail.test' }).click()
  await ada.getByText('Last completed receive:').waitFor()
  await ada.keyboard.press('Escape')

  await host.deliver('ana@mail.test', { from: 'Ben <ben@mail.test>', subject: 'Just now', text: 'Are you there?' })
  await ada.getByText('Just now').waitFor()
})

test('what somebody archives leaves the list of the others too, who keep their stars', async () => {
  for (const subject of ['Invoice 1', 'Invoice 2', 'Invoice 3', 'Boats'])
    await host.deliver('team@mail.test', { from: 'Cem <cem@mail.test>', subject, text: subject })
  const ada = await visit('/WorkspaceEmail', { person: 'ada' }, server)
  const id = await connect(ada, 'team@mail.test', ['ada', 'bea'])
  const open = async (person: string) => {
    const page = await visit(`/WorkspaceEmail?connection=${id}`, { person }, server)
    const mails = page.getByRole('region', { name: 'Email messages' }).getByRole('article')
    await mails.nth(3).waitFor()
    const subjects = async () =>
      (await mails.locator('.mail-subject').allInnerTexts()).map(text => text.trim()).toSorted()
    return { page, mails, subjects }
  }
  const one = await open('ada')
  await one.mails.filter({ hasText: 'Invoice 2' }).hover()
  await one.mails.filter({ hasText: 'Invoice 2' }).getByRole('button', { name: 'Star message' }).click()

  const other = await open('bea')
  for (const name of ['Invoice 1', 'Invoice 2', 'Invoice 3'])
    await other.page.getByRole('checkbox', { name: `Select: ${name}` }).check()
  await other.page.getByRole('toolbar').getByRole('button', { name: 'Archive on server' }).click()
  expect(await other.subjects()).toEqual(['Boats'])
  await expect.poll(one.subjects).toEqual(['Boats'])
  await one.page.getByRole('link', { name: 'Starred' }).click()
  await expect.poll(one.subjects).toEqual(['Invoice 2'])
  await other.page.getByRole('link', { name: 'Starred' }).click()
  await expect.poll(other.subjects).toEqual([])

  // Who has pressed too soon has them back.
  await other.page.getByRole('link', { name: /^Inbox/ }).click()
  await other.page.getByRole('button', { name: 'Undo' }).click()
  await expect.poll(other.subjects).toEqual(['Boats', 'Invoice 1', 'Invoice 2', 'Invoice 3'])

  // Whoever opens a mail has read it, for everybody.
  await other.page.getByRole('button', { name: /Boats/ }).click()
  await one.page.getByRole('link', { name: /^Inbox/ }).click()
  await expect.poll(() => one.mails.filter({ hasText: 'Boats' }).getAttribute('data-read')).toBe('READ')
})
