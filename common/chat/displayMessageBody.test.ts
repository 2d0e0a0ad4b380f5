import { expect, test } from 'vitest'
import { displayMessageBody, replaceMessageBody } from '#common/chat/displayMessageBody.ts'

const shared_message = { id: 'source', is_reply: false }

test.each([
  ['a photo that was passed on without words', '↪ Forwarded'],
  ['a text that was passed on', '↪ Forwarded\n\nLook'],
])('whoever adds words to %s is read', (_, body_rich) => {
  const edited = replaceMessageBody({ body_rich, shared_message }, 'This is the one')
  expect(edited).toBe('↪ Forwarded\n\nThis is the one')
  expect(displayMessageBody({ body_rich: edited, shared_message })).toBe('This is the one')
})

test('a message of somebody’s own is replaced as a whole', () => {
  expect(replaceMessageBody({ body_rich: '↪ Mine' }, 'Other')).toBe('Other')
})
