import { once } from 'node:events'
import { type AddressInfo, createServer } from 'node:net'
import { createInterface } from 'node:readline'
import { expect, onTestFinished, test } from 'vitest'
import { openMail } from '#server/core/mail.ts'
import { readSettings } from '#server/core/settings.ts'

/** A mail server that takes every message, and keeps what it was told. */
async function startMailServer() {
  const lines: string[] = []
  const server = createServer(async socket => {
    socket.write('220 ready\r\n')
    let isMessage = false
    for await (const line of createInterface(socket)) {
      lines.push(line)
      if (isMessage && line !== '.') continue
      isMessage = line === 'DATA'
      socket.write(isMessage ? '354 go on\r\n' : line === 'QUIT' ? '221 bye\r\n' : '250 fine\r\n')
    }
  })
  await once(server.listen(0, '127.0.0.1'), 'listening')
  onTestFinished(() => void server.close())
  return { lines, SMTP_URL: `smtp://127.0.0.1:${(server.address() as AddressInfo).port}` }
}

test('with a mail server, people get real mail that nobody can smuggle anything into', async () => {
  const { lines, SMTP_URL } = await startMailServer()
  const send = openMail(readSettings({ SMTP_URL, ADDRESS: 'https://ririda.example.com/' }))
  await send({
    to: 'bea@example.com',
    language: 'en',
    subject: 'Join Tom & Co\r\nBcc: eve@example.com',
    text: '<b>Tom</b> has invited you.',
    link: { label: 'Accept', address: 'https://ririda.example.com/invite/1' },
  })
  expect(lines.filter(line => /^(RCPT|From|Bcc)/.test(line))).toEqual([
    'RCPT TO:<bea@example.com>',
    'From: Ririda <ririda@ririda.example.com>',
  ])
  const message = lines.join('\n').replaceAll('=\n', '')
  expect(message).toContain('&#60;b&#62;Tom&#60;/b&#62; has invited you.')
  expect(message).toContain('https://ririda.example.com/invite/1')
})
