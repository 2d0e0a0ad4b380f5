/*
 * Checks the pure helpers behind writing a mail: reading typed recipients, choosing whom an answer
 * goes to, prefixing subjects, and turning clock times into instants and back. Each table row is
 * one case, and its values also fill the name of the test.
 */
import { expect, test } from 'vitest'
import { answerRecipients, answerSubject, forwardSubject } from '#common/email/compose/answerMail.ts'
import { formatZonedDateTimeInput, readZonedDateTimeInput } from '#common/email/compose/formatZonedDateTimeInput.ts'
import { isEmailAddress, parseRecipients } from '#common/email/compose/parseRecipients.ts'

// Text that holds no address stays whole as one entry instead of being dropped, while separators
// with nothing between them give no entry.
test.for([
  ['ana@mail.test', [{ address: 'ana@mail.test' }]],
  [
    'Ana Lund <ana@mail.test>, ben@mail.test',
    [{ name: 'Ana Lund', address: 'ana@mail.test' }, { address: 'ben@mail.test' }],
  ],
  [
    '"Demir, Cem" <cem@mail.test>;ben@mail.test',
    [{ name: 'Demir, Cem', address: 'cem@mail.test' }, { address: 'ben@mail.test' }],
  ],
  ['ana@mail.test ben@mail.test\ncem@mail.test', ['ana', 'ben', 'cem'].map(name => ({ address: `${name}@mail.test` }))],
  [
    'نگار صالحی <negar@mail.test>، ana@mail.test',
    [{ name: 'نگار صالحی', address: 'negar@mail.test' }, { address: 'ana@mail.test' }],
  ],
  ['Ana Lund', [{ address: 'Ana Lund' }]],
  [' , ;\n', []],
] as const)('%j names these people', ([text, people]) => {
  expect(parseRecipients(text)).toEqual(people)
})

// The line break matters: in a mail header, what follows it could be read as a header of its own.
test.for([
  ['ana@mail.test', true],
  ['ana+boats@sub.mail.test', true],
  ['آنا@mail.test', true],
  ['ana@mail', false],
  ['ana@@mail.test', false],
  ['ana@mail..test', false],
  ['ana@mail.test\nBcc: eve@mail.test', false],
  ['Ana Lund', false],
] as const)('%j is an address: %s', ([text, isAddress]) => {
  expect(isEmailAddress(text)).toBe(isAddress)
})

const person = (address: string) => ({ name: '', address: `${address}@mail.test` })
const mail = {
  from: [person('ben')],
  to: [person('ana'), person('cem')],
  cc: [person('dia'), person('ben')],
  replyTo: [],
}

// In the second case ana is left out as one's own, and ben, already the author, is not copied
// again. "ANA" counts as one's own despite the capitals, so that answer goes on to the earlier
// recipients.
test.for([
  ['the author', mail, 'SINGLE', 'TO ben'],
  ['everybody but oneself, each once', mail, 'ALL', 'TO ben, CC cem, CC dia'],
  ['nobody at another address of one’s own', { ...mail, to: [person('office-of-ana')], cc: [] }, 'ALL', 'TO ben'],
  ['where the author wants answers', { ...mail, replyTo: [person('office')] }, 'SINGLE', 'TO office'],
  ['the same people as before', { ...mail, from: [person('ANA')] }, 'SINGLE', 'TO ana, TO cem'],
  ['the visitor of a website', { ...mail, from: [person('ana')], replyTo: [person('eva')] }, 'SINGLE', 'TO eva'],
  ['the author if a list names us', { ...mail, replyTo: [person('help')] }, 'SINGLE', 'TO ben'],
] as const)('an answer goes to %s', ([, received, mode, people]) => {
  const own = ['ana@mail.test', 'office-of-ana@mail.test']
  const recipients = answerRecipients(structuredClone(received) as never, mode, own, ['help@mail.test'])
  expect(recipients.map(({ role, address }) => `${role} ${address.split('@')[0]}`).join(', ')).toBe(people)
})

// Only the prefix at the very start counts, in any letters: "Fwd: Boats" still gets "Re: " when
// answered.
test('an answer to an answer is called the same', () => {
  const subjects = ['Boats', 'RE: Boats', 'Ynt: Vapurlar', 'Fwd: Boats']
  expect(subjects.map(answerSubject)).toEqual(['Re: Boats', 'RE: Boats', 'Ynt: Vapurlar', 'Re: Fwd: Boats'])
  expect(subjects.map(forwardSubject)).toEqual(['Fwd: Boats', 'Fwd: RE: Boats', 'Fwd: Ynt: Vapurlar', 'Fwd: Boats'])
})

// In Berlin the clocks jump from 02:00 to 03:00 on 29 March 2026, so 02:30 never shows and gives
// nothing. Seconds are refused because the text must come back unchanged from formatting.
test.for([
  ['2026-03-28T02:30', 'Europe/Berlin', '2026-03-28T01:30:00.000Z'],
  ['2026-03-29T02:30', 'Europe/Berlin', undefined],
  ['2026-01-05T10:00', 'UTC', '2026-01-05T10:00:00.000Z'],
  ['2026-01-05T10:00', 'Asia/Tehran', '2026-01-05T06:30:00.000Z'],
  ['2026-01-05T', 'UTC', undefined],
  ['2026-01-05T10:00:30', 'UTC', undefined],
] as const)('clocks show %s in %s at %s', ([text, zone, at]) => {
  expect(readZonedDateTimeInput(text, zone)).toBe(at)
  // Without an instant the field is empty.
  expect(formatZonedDateTimeInput(at, zone)).toBe(at ? text : '')
})
