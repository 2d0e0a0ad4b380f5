import type { Page } from 'playwright-core'
import { afterAll, beforeAll, test } from 'vitest'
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

/** Connects a mailbox of the mail host, and receives all of it. */
async function connect(page: Page, address: string) {
  const { imap, smtp } = await host.endpointsOf(address)
  const account = { address, imap: { ...imap, password: mailPassword }, smtp: { ...smtp, password: mailPassword } }
  const own = { name: 'Ana', kind: 'PERSONAL', allowedUserIds: [], allowedTeamIds: [] }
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
