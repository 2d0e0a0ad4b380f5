import { expect, test } from 'vitest'
import { parseChatFormatting, stripChatFormatting } from '#common/chat/chatFormatting.ts'

test.each([
  ['my__big__day', ['text my', 'italic big', 'text day']],
  ['** a** **b**', ['text ** a** ', 'bold b']],
  ['** a **b**', ['text ** a **b**']],
  ['****', ['text ****']],
  ['*****', ['bold *']],
  ['`**a**` **`b`**', ['code **a**', 'text  ', 'bold `b`']],
  ['```js\nx = 1\n```', ['pre x = 1']],
  ['```c#\nx```', ['pre c#\nx']],
  ['```js\n```', ['pre js']],
  ['**a\nb** ~~no~~ ||who||', ['text **a\nb** ', 'strike no', 'text  ', 'spoiler who']],
  ['https://a.test/__init__.py __x__', ['text https://a.test/__init__.py ', 'italic x']],
  ['**https://a.test** (https://b.test)**c**', ['bold https://a.test', 'text  (https://b.test)', 'bold c']],
  ['**see @@[a __b__ **](mention:tasks:1)**', ['bold see @@[a __b__ **](mention:tasks:1)']],
  ['', []],
])('%j is %j', (text, parts) => {
  expect(parseChatFormatting(text).map(({ kind, value }) => `${kind} ${value}`)).toEqual(parts)
})

test('what is hidden in a text shows neither its letters nor how many there are', () => {
  expect(stripChatFormatting('**Ben** ||is|| ||the murderer||')).toBe('Ben ••• ••••••')
  expect(stripChatFormatting('||is||', { revealSpoilers: true })).toBe('is')
})
