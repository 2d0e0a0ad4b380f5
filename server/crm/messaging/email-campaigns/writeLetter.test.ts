import { expect, test } from 'vitest'
import { writeLetter } from '#server/crm/messaging/email-campaigns/writeLetter.ts'

test('a Persian line runs from right to left, whatever the name with which it begins', () => {
  const template = '{{customer.name}} عزیز،\nhttps://example.com\n{{agent.name}}'
  const body = 'Ada Berg عزیز،\nhttps://example.com\nنگار'
  const { html } = writeLetter({ subject: '', body, template, locale: 'fa', sender: 'Linden' })
  expect([...html.matchAll(/<div dir="(\w+)">/g)].map(([, direction]) => direction)).toEqual(['rtl', 'ltr', 'rtl'])
})
