import { expect, test, vi } from 'vitest'
import { captureUserMedia } from '#client/core/media/capture.ts'

test('a microphone that never answers keeps no other one waiting', async () => {
  const stream = { getTracks: () => [] }
  const getUserMedia = vi
    .fn<() => Promise<unknown>>()
    .mockReturnValueOnce(new Promise(() => {}))
    .mockResolvedValue(stream)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
  await expect(captureUserMedia({ audio: true }, { timeoutMs: 20 })).rejects.toMatchObject({ name: 'TimeoutError' })
  expect(await captureUserMedia({ audio: true }, { timeoutMs: 2_000 })).toBe(stream)
})
