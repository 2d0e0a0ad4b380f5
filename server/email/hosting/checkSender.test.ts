import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { checkSender } from '#server/email/hosting/checkSender.ts'
import { startNameServer } from '#tests/nameServer.ts'

const folder = mkdtempSync(join(tmpdir(), 'ririda-senders-'))
const names = await startNameServer(folder)
afterAll(() => void names.stop())
names.publish('evil.test TXT v=spf1 +all')

test.each([
  'ben@mail.test',
  'Ben (eve@evil.test) <ben@mail.test>',
  'ben@mail.test, eve@evil.test',
  'eve@evil.test, ben@mail.test',
  'eve@evil.test\rFrom: ben@mail.test',
  'Team: ben@mail.test;',
])('nobody passes for Ben with the sender %j', async from => {
  const path = join(folder, 'mail')
  writeFileSync(path, `From: ${from}\r\nSubject: Hello\r\n\r\nLook`)
  const delivery = { path, ip: '192.0.2.1', helo: 'evil.test', sender: 'eve@evil.test', host: 'mx.mail.test' }
  const { checks } = await checkSender({ ...delivery, ...names.settings })
  expect(checks).toMatchObject({ spf: 'pass', dmarc: 'fail', policy: 'quarantine' })
})
