import { expect, test } from 'vitest'
import { namesOfFiles } from '#common/files/namesOfFiles.ts'

test('files without a text are known by their names, and what somebody has said by how long it is', () => {
  const note = { file_name: 'voice-note-2026.webm', attachment_kind: 'voice_note', duration_ms: 65_900 }
  expect(namesOfFiles([{ file_name: 'plan.pdf' }, note])).toBe('plan.pdf, 🎤 1:05')
})
