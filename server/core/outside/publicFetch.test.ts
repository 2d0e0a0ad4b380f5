import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { createServer, type IncomingMessage, request } from 'node:http'
import https from 'node:https'
import { syncBuiltinESMExports } from 'node:module'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { findPublicAddresses, isPublicAddress } from '#server/core/outside/publicAddresses.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'
import { startNameServer } from '#tests/nameServer.ts'

test.for<[string, boolean]>([
  ['93.184.216.34', true],
  ['2606:2800:220:1:248:1893:25c8:1946', true],
  ['10.1.2.3', false],
  ['127.0.0.1', false],
  ['169.254.169.254', false],
  ['172.31.0.1', false],
  ['192.168.1.1', false],
  ['100.100.100.100', false],
  ['255.255.255.255', false],
  ['::1', false],
  ['::ffff:10.0.0.1', false],
  ['64:ff9b::a00:1', false],
  ['2002:a00:1::', false],
  ['fd00::1', false],
  ['fe80::1', false],
  ['a name', false],
])('%s is a public address: %s', ([address, expected]) => {
  expect(isPublicAddress(address)).toBe(expected)
})

test.for([
  'http://example.com/',
  'https://127.0.0.1/',
  'https://[::1]/',
  'https://localhost:5432/',
  'https://2130706433/',
])('%s is not asked', async address => {
  await expect(publicFetch(address)).rejects.toThrow('is at no public address')
})

test('a name leads only to what is public as a whole', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'ririda-dns-'))
  const server = await startNameServer(folder)
  onTestFinished(() => {
    server.stop()
    rmSync(folder, { recursive: true })
  })
  server.publish('open.test A 93.184.216.34')
  server.publish('open.test AAAA 2606:2800:220:1:248:1893:25c8:1946')
  server.publish('half.test A 93.184.216.34')
  server.publish('half.test A 10.1.2.3')
  const find = (host: string) =>
    findPublicAddresses(host, server.settings).then(
      found => found.map(({ address, family }) => `${family} ${address}`),
      (error: { code: string }) => error.code,
    )
  expect(await Promise.all(['open.test', 'half.test', 'nowhere.test', 'localhost', '10.1.2.3'].map(find))).toEqual([
    ['4 93.184.216.34', '6 2606:2800:220:1:248:1893:25c8:1946'],
    'ENOTPUBLIC',
    'ENOTFOUND',
    'ENOTPUBLIC',
    'ENOTPUBLIC',
  ])
})

test('an address that answers without an end is left in time', async () => {
  const server = createServer((_, answer) => {
    const sending = setInterval(() => answer.write('.'), 100)
    answer.on('close', () => clearInterval(sending))
  }).listen(0)
  await once(server, 'listening')
  const { port } = server.address() as AddressInfo
  const ask = (_: string, __: object, hear: (answer: IncomingMessage) => void) => request({ port }, hear)
  vi.spyOn(https, 'request').mockImplementation(ask as typeof https.request)
  syncBuiltinESMExports()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const answer = publicFetch('https://example.com/').catch(String)
  await once(server, 'request')
  vi.advanceTimersByTime(30_000)
  expect(await answer).toMatch(/aborted|does not answer/)
  vi.useRealTimers()
  vi.restoreAllMocks()
  syncBuiltinESMExports()
  server.close()
})
