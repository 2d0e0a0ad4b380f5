import { expect, test } from 'vitest'
import { readOwnWords } from '#server/email/shared/withoutQuote.worker.ts'

test.each([
  ['Fine.\n\nOn Mon, 5 Jan 2026 at 10:00, Ben <ben@mail.test> wrote:\n\n> Is it?\n', 'Fine.'],
  ['خوب است.\n\nدر تاریخ دوشنبه ۵ ژانویه ۲۰۲۶، ساعت ۱۰:۰۰ Ben <ben@mail.test> نوشت:\n\n> سلام\n', 'خوب است.'],
  ['Tamam.\n\nBen Lund <ben@mail.test>, 5 Oca 2026 Pzt, 10:00 tarihinde şunu yazdı:\n\n> Merhaba\n', 'Tamam.'],
  ['Tamam.\n\nBen Lund <ben@mail.test>, 5 Oca 2026 Pzt, 10:00 tarihinde\nşunu yazdı:\n\n> Merhaba\n', 'Tamam.'],
  ['Tamam.\n\nBen Lund <ben@mail.test> şunları yazdı (5 Oca 2026 10:00):\n\nMerhaba\n', 'Tamam.'],
  ['Tamam.\n\niPhone’umdan gönderildi\n', 'Tamam.'],
  ['خوب است.\n\nارسال شده از iPhone من\n', 'خوب است.'],
  ['Merhaba,\nFaturanız gönderildi.\n', 'Merhaba,\nFaturanız gönderildi.'],
  ['Fine.\n\n________________________________\nFrom: Ben <ben@mail.test>\nSent: Monday\n\nIs it?\n', 'Fine.'],
  ['Fine.\n\n-- \nAna Lund\nLinden\n', 'Fine.'],
  ['One\n---\nTwo\n', 'One\n---\nTwo'],
  ['> Six or seven?\n\nSix.\n', 'Six.'],
])('of %j people read %j', (mail, words) => {
  expect(readOwnWords(mail)).toBe(words)
})
