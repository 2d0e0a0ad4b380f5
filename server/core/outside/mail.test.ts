import { expect, test } from 'vitest'
import { connectMailServer, isRefusedMail, mailPatience, openMail, openSmtp } from '#server/core/outside/mail.ts'
import { readSettings } from '#server/core/settings.ts'
import { startMailServer } from '#tests/mailServer.ts'

test('with a mail server, people get real mail that nobody can smuggle anything into', async () => {
  const { lines, SMTP_URL } = await startMailServer()
  const send = openMail(readSettings({ SMTP_URL, ADDRESS: 'https://ririda.example.com/' }))
  await send({
    to: 'bea@example.com',
    language: 'en',
    subject: 'Join Tom & Co\r\nBcc: eve@example.com',
    text: '<b>Tom</b> has invited you.\nThere is tea.',
    link: { label: 'Accept', address: 'https://ririda.example.com/invite/1' },
  })
  expect(lines.filter(line => /^(RCPT|From|Bcc)/.test(line))).toEqual([
    'RCPT TO:<bea@example.com>',
    'From: Ririda <ririda@ririda.example.com>',
  ])
  const message = lines.join('\n').replaceAll('=\n', '')
  expect(message).toContain('&#60;b&#62;Tom&#60;/b&#62; has invited you.<br>There is tea.')
  expect(message).toContain('https://ririda.example.com/invite/1')
})

test.each([
  ['an address that does not exist', { RCPT: '550 nobody here' }, true],
  ['a message that it takes for spam', { '.': '554 no thanks' }, true],
  ['a full mailbox', { RCPT: '452 no room now' }, false],
  ['a wrong password of ours', { AUTH: '535 who are you' }, false],
  ['a sender that it does not let write yet', { MAIL: '550 not you' }, false],
])('%s: does the mail server refuse that mail for good?', async (_, answers, isForGood) => {
  const { SMTP_URL } = await startMailServer({ EHLO: '250 AUTH PLAIN', ...answers })
  const address = SMTP_URL.replace('//', '//ririda:password@')
  const send = openMail(readSettings({ SMTP_URL: address, ADDRESS: 'https://ririda.example.com/' }))
  const problem = await send({ to: 'bea@example.com', language: 'en', subject: 'News', text: '' }).catch(error => error)
  expect(problem).toBeInstanceOf(Error)
  expect(isRefusedMail(problem)).toBe(isForGood)
})

test('a mail server that never comes to an end is given up, be it of a workspace or ours', async () => {
  const { SMTP_URL } = await startMailServer({ MAIL: '250-one moment' })
  mailPatience.ms = 500
  const server = { host: '127.0.0.1', port: Number(new URL(SMTP_URL).port), user: '', password: '' }
  const from = { name: 'Ada', address: 'ada@example.com' }
  const { send } = connectMailServer(readSettings({ MAIL_HOSTS: '127.0.0.1' }), { ...server, from })
  const own = openMail(readSettings({ SMTP_URL }))
  const mail = { to: 'bea@example.com', language: 'en', subject: 'News', text: '' } as const
  for (const sending of [send, own]) await expect(sending(mail)).rejects.toThrow('aborted')

  // What it has got and looks through for long does not go again and again.
  const slow = await startMailServer({ '.': '250-one moment' })
  const theirs = { ...server, port: Number(new URL(slow.SMTP_URL).port), from }
  await connectMailServer(readSettings({ MAIL_HOSTS: '127.0.0.1' }), theirs).send(mail)
  await openMail(readSettings({ SMTP_URL: slow.SMTP_URL }))(mail)
  expect(slow.lines.filter(line => line === '.')).toHaveLength(2)
})

test.each([
  ['its daily limit is reached', { MAIL: '550 5.4.5 enough for today', DATA: '503 whose?' }, false],
  ['it does not like what it reads', { '.': '554 no thanks' }, true],
])(
  'where commands go out together, a message has begun only once the mail server says so: %s',
  async (_, others, isBegun) => {
    const { SMTP_URL } = await startMailServer({ EHLO: '250-here\r\n250 PIPELINING', ...others })
    const place = { host: '127.0.0.1', port: Number(new URL(SMTP_URL).port), username: '' }
    let hasBegun = false
    const begin = () => {
      hasBegun = true
    }
    const server = await openSmtp(readSettings({ MAIL_HOSTS: '127.0.0.1' }), place, { password: '' }, begin)
    await expect(server.sendMail({ from: 'ada@example.com', to: 'bea@example.com', text: 'Hi' })).rejects.toThrow(
      /Mail command failed|Message failed|MAIL/,
    )
    expect(hasBegun).toBe(isBegun)
  },
)
