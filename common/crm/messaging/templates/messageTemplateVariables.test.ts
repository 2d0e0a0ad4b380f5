import { expect, test } from 'vitest'
import {
  fillVariables,
  hasVariables,
  isAboutRecord,
  templateDirection,
  unknownVariables,
} from '#common/crm/messaging/templates/messageTemplateVariables.ts'

test.each([
  ['Dear {{customer.name}}', 'Dear Perla', false, []],
  ['Dear {{ customer.name }}, about {{record.title}}', 'Dear Perla, about {{record.title}}', true, []],
  ['{{record.amount}} for {{customer.name}}', '{{record.amount}} for Perla', true, ['record.amount']],
  ['Write {{user}} there', 'Write {{user}} there', false, ['user']],
  ['{{constructor}}', '{{constructor}}', false, ['constructor']],
])('%s is sent as %s', (body, filled, isOpen, unknown) => {
  expect(fillVariables(body, { 'customer.name': 'Perla' })).toBe(filled)
  expect(hasVariables(filled)).toBe(isOpen)
  expect(unknownVariables(body)).toEqual(unknown)
})

test('a text speaks of its record also with spaces in the braces', () => {
  const texts = ['About {{record.title}}', 'About {{ record.title }}', 'About the record.title']
  expect(texts.map(isAboutRecord)).toEqual([true, true, false])
})

test.each([
  ['{{customer.name}} عزیز، سلام', 'rtl'],
  ['{{customer.name}}, سلام', 'rtl'],
  ['{{customer.name}}, new courses', 'ltr'],
  ['https://example.com سلام', 'rtl'],
  ['{{agent.name}}', undefined],
  ['{{agent.name}}: https://example.com', undefined],
])('%s runs as what somebody has written there', (body, direction) => {
  expect(templateDirection(body)).toBe(direction)
})
