import { expect, test, vi } from 'vitest'
import { createTurnChain } from '#client/meetings/transcripts/capture/createTurnCapture.ts'

vi.mock('#client/meetings/transcripts/capture/meetingTurnProcessor.ts?worker&url', () => ({ default: '' }))

test('a short answer goes on from what its speaker has said at length, if that is not long ago', () => {
  const chain = createTurnChain()
  expect(chain('first', 0, 2_000)).toBeUndefined()
  expect(chain('long', 10_000, 12_000)).toBe('first')
  expect(chain('short', 62_000, 3_000)).toBe('long')
  expect(chain('other', 70_000, 4_500)).toBe('short')
  expect(chain('late', 190_000, 3_000)).toBe('other')
})
