import { expect, test } from 'vitest'
import { openMail } from '#server/core/outside/mail.ts'
import { readSettings } from '#server/core/settings.ts'
import { startMailServer } from '#tests/mailServer.ts'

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
