import { beforeEach, expect, test, vi } from 'vitest'
import { copyFromVault } from '#client/vault/items/copyFromVault.ts'

let clipboard = ''
let hasFocus = true

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(document, 'hasFocus').mockImplementation(() => hasFocus)
  vi.stubGlobal('navigator', {
    clipboard: {
      writeText: async (text: string) => {
        if (!hasFocus) throw new DOMException('Document is not focused.', 'NotAllowedError')
        clipboard = text
      },
    },
  })
  return () => vi.useRealTimers()
})

test('a secret leaves the clipboard after half a minute, as soon as the page may do that', async () => {
  await copyFromVault('secret', 'Copied', true)
  hasFocus = false // they have gone to where they need it
  await vi.advanceTimersByTimeAsync(30_000)
  expect(clipboard).toBe('secret')
  hasFocus = true
  window.dispatchEvent(new Event('focus'))
  await vi.advanceTimersByTimeAsync(0)
  expect(clipboard).toBe('')
})

test('what was copied after the secret stays', async () => {
  await copyFromVault('secret', 'Copied', true)
  await copyFromVault('ada', 'Copied')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(clipboard).toBe('ada')
})
