import { expect, test } from 'vitest'
import { flattenRichText, notificationMessageText, preview } from '#common/core/text/plainText.ts'

const shown = (text: string) => text.replace(/[\u2066-\u2068]/g, '⟨').replace(/\u2069/g, '⟩')

const circle: unknown[] = [1]
circle.push(circle, true, null)
const paragraph = (text: string) => ({ type: 'paragraph', content: [{ type: 'text', text }] })

test.for<[unknown, string]>([
  ['{"name": "Plan"}', 'Plan'],
  [circle, '1, true'],
  [{ type: 'doc', content: [paragraph('One'), paragraph('Two')] }, 'One\nTwo\n'],
  ['was [object Object]', 'was '],
])('the words of %j', ([value, text]) => {
  expect(flattenRichText(value)).toBe(text)
})

test.for<[string, string, number?]>([
  ['@[Ada](mention:user:7) is here', '⟨@Ada⟩ is here'],
  ['in #[general', 'in ⟨#general⟩'],
  ['@/[Home](mention:list:1', '⟨@/Home⟩'],
  ['ask @ada.lovelace@example.com or a@b.org', 'ask ⟨@Ada Lovelace⟩ or a@b.org'],
  ['<b>5 &lt; 6</b>&nbsp;&#x1F600;&#0; &copy;', '5 < 6 😀&#0; &copy;'],
  ['see [the plan](https://example.com/a) ', 'see the plan'],
  ['abcdefghij', 'abcd…', 5],
  ['@[Ada Lovelace](mention:user:7)', '⟨@Ad…⟩', 5],
])('%j in one line', ([text, line, most]) => {
  expect(shown(preview(text, most))).toBe(line)
})

test('a notification keeps its lines', () => {
  expect(notificationMessageText('<p>One<br/>**Two**</p>\r\n\r\n\r\nThree')).toBe('One\nTwo\n\nThree')
})
