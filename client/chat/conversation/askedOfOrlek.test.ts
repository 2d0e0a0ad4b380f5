import { expect, test } from 'vitest'
import { askedOfOrlek } from '#client/chat/conversation/askedOfOrlek.ts'

test('whoever mentions the assistant asks it the rest of their message', () => {
  const orlek = '@[Orlek](mention:assistant:orlek)'
  const ada = '@[Ada](mention:people:ada@example.com)'
  const asked = [`${orlek}, what did ${ada} promise?`, `Thanks ${ada}`, orlek].map(askedOfOrlek)
  expect(asked).toEqual(['what did @Ada promise?', '', ''])
})
