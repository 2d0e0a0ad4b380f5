import { expect, test } from 'vitest'
import { createMailFilter, LESSONS_NEEDED, type Lesson, wordsOfMail } from '#server/email/policies/mailFilter.ts'

const mail = (subject: string, text = '', sender = 'ben@mail.test') => wordsOfMail({ sender, subject, text })

const lessons = Array.from({ length: LESSONS_NEEDED }, (_, n): Lesson[] => [
  { sort: 'SPAM', words: mail(`Prize ${n}`, 'Claim your prize, constructor! برنده جایزه شدید', 'win@prizes.test') },
  { sort: 'WANTED', words: mail(`Minutes ${n}`, 'The meeting about the garden. صورت جلسه باغ') },
]).flat()

test('a filter that knows enough mails tells spam in every script', async () => {
  const filter = (await createMailFilter(lessons))!
  expect(await filter.isSpam(mail('A prize for you', 'constructor toString'))).toBe(true)
  expect(await filter.isSpam(mail('جایزه'))).toBe(true)
  expect(await filter.isSpam(mail('جلسه فردا'))).toBe(false)
  expect(await filter.isSpam(mail('Meeting tomorrow', 'In the garden, constructor of toString'))).toBe(false)
  expect(await createMailFilter(lessons.slice(1))).toBeUndefined()
})

test('however much spam people have taught it, short mails of customers come through', async () => {
  const teach = (sort: Lesson['sort'], count: number, say: (n: number) => string) =>
    Array.from({ length: count }, (_, n): Lesson => ({ sort, words: mail(`No ${n}`, say(n), `ben@${sort}${n}.test`) }))
  const filter = (await createMailFilter([
    ...teach('SPAM', 150, n => `Please send us the code ${n} now, and claim the prize`),
    ...teach('WANTED', LESSONS_NEEDED, n => (n % 2 ? `Please look at the plan ${n}` : 'Send us the key')),
  ]))!
  expect(await filter.isSpam(mail('Invoice', 'Please send us the invoice', 'dia@shop.test'))).toBe(false)
  expect(await filter.isSpam(mail('A prize', 'Claim it now', 'eve@shop.test'))).toBe(true)
})
