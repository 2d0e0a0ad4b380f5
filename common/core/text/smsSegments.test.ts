import { expect, test } from 'vitest'
import { smsSegments } from '#common/core/text/smsSegments.ts'

test.each([
  ['', 'GSM-7', 0, 0],
  ['a'.repeat(160), 'GSM-7', 160, 1],
  ['a'.repeat(161), 'GSM-7', 161, 2],
  ['a'.repeat(306), 'GSM-7', 306, 2],
  ['a'.repeat(307), 'GSM-7', 307, 3],
  [`${'a'.repeat(159)}€`, 'GSM-7', 161, 2],
  [`${'a'.repeat(152)}[${'a'.repeat(152)}`, 'GSM-7', 306, 3], // a bracket is not split
  ['{{customer.name}}', 'GSM-7', 21, 1],
  ['Smörgåsbord\r\n', 'GSM-7', 13, 1],
  ['a\tb', 'UCS-2', 3, 1],
  ['ç', 'UCS-2', 1, 1],
  ['س'.repeat(70), 'UCS-2', 70, 1],
  ['س'.repeat(134), 'UCS-2', 134, 2],
  ['س'.repeat(135), 'UCS-2', 135, 3],
  [`${'س'.repeat(66)}😀${'س'.repeat(66)}`, 'UCS-2', 134, 3], // nor an emoji
])('%# counts as providers do', (text, encoding, units, segments) => {
  expect(smsSegments(text)).toEqual({ encoding, units, segments })
})
