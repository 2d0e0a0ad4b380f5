/*
 * Checks the two decisions on arrived mail: whether its sender gets an automatic reply, and
 * whether it may go on to another mailbox. `arriving` builds a mail that passes both from a few
 * headers, and most cases change one thing about it, so a refusal points at that change. Both
 * functions are plain calls with a fixed `now`, without database or server.
 */
import { expect, test } from 'vitest'
import type { VacationReply } from '#common/email/policies/records.ts'
import { deservesReply, mayGoOn } from '#server/email/policies/passingOn.ts'

/**
 * 36 hours into the vacation below. Moved past `until`, the refusals would pass for the wrong
 * reason.
 */
const now = Date.parse('2026-12-26T12:00:00Z')
const vacation: VacationReply = {
  from: '2026-12-25T00:00:00Z',
  until: '2027-01-02T00:00:00Z',
  subject: 'Away',
  text: 'Until January.',
  contactsOnly: false,
  contactEmails: [],
}
const own = 'ana@linden.test'
const to = 'ana@mail.test'
type Headers = Partial<Record<string, string>>
const arriving = (headers: Headers, sender = 'ben@mail.test') => ({
  headers: Object.fromEntries(Object.entries(headers).map(([name, text]) => [name, [text ?? '']])),
  sender,
  recipient: 'ana.b@linden.test',
  checks: { spf: 'pass', dkim: 'none', dmarc: 'none', policy: 'none' } as const,
})

test('people get an automatic reply, machines and lists do not', () => {
  const answers = (headers: Headers = {}, sender?: string, others: Partial<VacationReply> = {}) =>
    deservesReply(arriving({ to: 'Ana <Ana@linden.test>', ...headers }, sender), own, { ...vacation, ...others }, now)
  expect(answers()).toBe(true)
  // This names `recipient`, not `own`; either will do, in any case.
  expect(answers({ to: 'Ana.B@linden.test', 'auto-submitted': 'no' })).toBe(true)
  const automatic = [
    { 'auto-submitted': 'auto-replied' },
    { 'auto-submitted': ' auto-generated; owner-email="x"' },
    { 'list-id': 'News <news.shop.test>' },
    { precedence: 'bulk' },
    { 'x-spam-flag': 'YES' },
    { to: 'everybody@mail.test' },
  ]
  expect(automatic.filter(headers => answers(headers))).toEqual([])
  // Bounces come with an empty sender.
  const machines = ['', 'MAILER-DAEMON@mail.test', 'no-reply@shop.test', 'news-bounces@shop.test', own]
  expect(machines.filter(sender => answers({}, sender))).toEqual([])
  const contactsOnly = { contactsOnly: true, contactEmails: ['Ben@mail.test'] }
  expect(answers({}, 'ben@mail.test', contactsOnly)).toBe(true)
  expect(answers({}, 'cem@mail.test', contactsOnly)).toBe(false)
  // SPF alone decides here, although DKIM and DMARC pass.
  const forged = {
    ...arriving({ to: own }),
    checks: { spf: 'fail', dkim: 'pass', dmarc: 'pass', policy: 'none' } as const,
  }
  expect(deservesReply(forged, own, vacation, now)).toBe(false)
  // The end is exclusive: `until` equal to `now` is already over.
  expect(answers({}, undefined, { until: '2026-12-26T12:00:00Z' })).toBe(false)
})

test('no mail goes round in a circle', () => {
  expect(mayGoOn(arriving({ 'delivered-to': 'ben@mail.test' }), own, to)).toBe(true)
  expect(mayGoOn(arriving({ 'delivered-to': 'ANA@linden.test' }), own, to)).toBe(false)
  expect(mayGoOn(arriving({ subject: 'Undelivered' }, ''), own, to)).toBe(false)
  // None of the ten is this mailbox, so only their number reaches the limit.
  const headers = { 'delivered-to': Array.from({ length: 10 }, (_, n) => `ben-${n}@mail.test`) }
  expect(mayGoOn({ ...arriving({}), headers }, own, to)).toBe(false)
  for (const sender of [to, 'MAILER-DAEMON@mail.test']) expect(mayGoOn(arriving({}, sender), own, to)).toBe(false)
})
