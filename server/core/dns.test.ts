import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { isNoRecord, openDns } from '#server/core/dns.ts'
import { startNameServer } from '#tests/nameServer.ts'

test('The name server of the settings is asked, and says what it does not know', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ririda-dns-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  const server = await startNameServer(folder)
  onTestFinished(() => void server.stop())
  const { resolve } = openDns(server.settings)
  const key = 'a'.repeat(400)
  server.publish(`linden.test TXT "${key}"`)

  expect(await resolve('mail.test', 'MX')).toEqual([{ priority: 10, exchange: 'mx.mail.test' }])
  expect((await resolve('Linden.test', 'TXT')).map(parts => parts.join(''))).toEqual([key])
  for (const name of ['linden.test', 'nowhere.test'])
    expect(isNoRecord(await resolve(name, 'MX').catch((error: unknown) => error))).toBe(true)
})
