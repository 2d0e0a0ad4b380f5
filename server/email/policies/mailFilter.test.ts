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
