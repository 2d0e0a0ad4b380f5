import { expect, test } from 'vitest'
import { detectMentionTrigger } from '#client/chat/composer/typedMentions.ts'

test.each<[string, string | null]>([
  ['Ask @a', '@ people "a" 4-6'],
  ['@@fix', '@@ tasks "fix" 0-5'],
  ['see\n@@@@', '@@@@ whiteboards "" 4-8'],
  ['in @/de', '@/ locations "de" 3-7'],
  ['#عم', '# channels "عم" 0-3'],
  ['ada@example', null],
  ['a @@@@@', null],
  ['C#', null],
  ['@Ada and', null],
])('%j offers %j', (text, expected) => {
  const found = detectMentionTrigger(text)
  expect(found && `${found.trigger} ${found.type} "${found.query}" ${found.start}-${found.end}`).toBe(expected)
})

test('only what stands before the caret is being typed', () => {
  expect(detectMentionTrigger('@Ada Lovelace', 3)?.query).toBe('Ad')
})
