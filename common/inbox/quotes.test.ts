import { expect, test } from 'vitest'
import { fillQuote, QUOTE } from '#common/inbox/quotes.ts'

const photo = { file_name: 'IMG_2931.jpg', file_type: 'image/jpeg' }

test.each([
  ['a photo alone', 'IMG_2931.jpg', photo, 'Ada: Sent a photo'],
  ['a photo that was passed on', '↪ IMG_2931.jpg', photo, 'Ada: Sent a photo'],
  ['a photo with words', 'The boat', photo, 'Ada: The boat'],
  ['a photo that was sent as a file', 'IMG_2931.jpg', { ...photo, send_as_file: true }, 'Ada: IMG_2931.jpg'],
  ['a document', 'plan.pdf', { file_name: 'plan.pdf' }, 'Ada: plan.pdf'],
  ['what somebody spoke', '🎤 0:05', { file_name: 'voice-note-1.webm', duration_ms: 5000 }, 'Ada: 🎤 0:05'],
])('people are told of %s', (_, body_text, file, said) => {
  expect(fillQuote(`Ada: ${QUOTE}`, { body_text, attachments: [file] }, 'en')).toBe(said)
})
