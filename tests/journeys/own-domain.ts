import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { HostedDomains } from '#common/email/domains/functions.ts'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { startMailHost } from '#tests/mailHost.ts'
import { startNameServer } from '#tests/nameServer.ts'

const folder = mkdtempSync(join(tmpdir(), 'ririda-names-'))
let names: Awaited<ReturnType<typeof startNameServer>>
let host: Awaited<ReturnType<typeof startMailHost>>
let server: Awaited<ReturnType<typeof openServer>>
beforeAll(async () => {
  names = await startNameServer(folder)
  host = await startMailHost(names.settings)
  server = await openServer({ ...names.settings, ...host.settings, ...host.hosting(), PREVIEW_ACCOUNTS: '*' })
})
afterAll(async () => {
  await server.stop()
  await host.stop()
  names.stop()
  rmSync(folder, { recursive: true, force: true })
})
const place = '/WorkspaceSettings?section=emailHosting'

test('a domain becomes the workspace’s own, and takes mail once its DNS says so', async () => {
  const ada = await visit(place, { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'Add a domain' }).click()
  await ada.getByLabel('Domain', { exact: true }).fill('linden.test')
  await ada.getByRole('button', { name: 'Reserve domain' }).click()
  const setup = ada.getByRole('region', { name: 'Domain DNS setup' })
  const records = setup.getByRole('listitem')
  await records.filter({ hasText: 'ririda._domainkey.linden.test' }).waitFor()

  // What stands there is what people copy.
  const publish = async (at: number) => {
    const record = records.nth(at)
    const [name, ...values] = await record.locator('code').allInnerTexts()
    const type = (await record.getByRole('heading').innerText()).startsWith('MX') ? 'MX' : 'TXT'
    names.publish(`${name} ${type} ${values.join(' ')}`)
  }
  const look = ada.getByRole('button', { name: 'Observe current public DNS' })
  await publish(0)
  await look.click()
  await ada.getByText('Ownership verified').waitFor()
  for (const at of [1, 2, 3, 4]) await publish(at)
  await look.click()
  await ada.getByText('DNS checks passed.').waitFor()
  await ada.getByRole('button', { name: 'Activate domain' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Activate domain' }).click()
  await ada.getByText('Its addresses get mail here').waitFor()

  // Somebody elsewhere reserves it too, without a proof.
  const { id: workspace } = await ask(ada, 'una', '/workspaces', { name: 'Elsewhere' })
  const una = await visit(place, { person: 'una', workspace }, server)
  await una.getByRole('button', { name: 'Add a domain' }).click()
  await una.getByLabel('Domain', { exact: true }).fill('linden.test')
  await una.getByRole('button', { name: 'Reserve domain' }).click()
  await una.getByText('Ownership not verified').waitFor()
  await una.getByText('Last checked:').waitFor()
  await ada.reload()
  await ada.getByText('Its addresses get mail here').waitFor()
})

test('on a phone, in Persian, the names and values of the records can be read and copied', async () => {
  const ada = await visit(place, { person: 'ada', language: 'fa', width: 390 }, server)
  await ask(ada, 'ada', '/functions/reserveDomain', { name: 'kelk.test' })
  const { data } = (await ask(ada, 'ada', '/functions/listHostedDomains', {})) as { data: HostedDomains }
  const { challenge } = data.items.find(({ name }) => name === 'kelk.test')!
  const value = ada.getByText(challenge)
  await value.waitFor()
  const { x, width } = (await value.boundingBox())!
  expect([x >= 0, x + width <= 390]).toEqual([true, true])
  await ada.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await ada.getByRole('button', { name: 'کپی مقدار مالکیت ۱' }).last().click()
  await expect.poll(() => ada.evaluate(() => navigator.clipboard.readText())).toBe(challenge)
})
