import { expect, test } from 'vitest'
import { readFormAnswer } from '#common/forms/readFormAnswer.ts'

test.for<[type: string, answer: unknown, english: string, persian: string]>([
  ['MONEY', { amount: 2_500_000, currency: 'TOMAN' }, '2,500,000 toman', '۲٬۵۰۰٬۰۰۰ تومان'],
  ['LOCATION', { title: 'warehouse', address: 'Pier 4' }, 'Warehouse - Pier 4', 'انبار - Pier 4'],
  ['TIME', { time: '09:30', timezone: 'Asia/Tehran' }, '09:30 Iran Time', '۰۹:۳۰ وقت ایران'],
  ['MONEY', { currency: 'EUR' }, 'EUR', 'یورو'],
  ['NUMBER', 'many', 'many', 'many'],
  ['TEXT', '', 'N/A', 'ثبت نشده'],
])('%s: %j is read as %s', ([type, answer, english, persian]) => {
  expect([readFormAnswer(answer, type, 'en'), readFormAnswer(answer, type, 'fa')]).toEqual([english, persian])
})
