import { expect, onTestFinished, test, vi } from 'vitest'
import { createScanCamera } from '#client/documents/scanner/createScanCamera.ts'
import { createScanner } from '#client/documents/scanner/createScanner.ts'

test('the camera goes off when the scan is saved meanwhile', async () => {
  const end = vi.fn<() => void>()
  const track = { stop: end, getSettings: () => ({}) }
  const stream = { getVideoTracks: () => [track], getTracks: () => [track] }
  const mediaDevices = { getUserMedia: async () => stream, enumerateDevices: async () => [] }
  Object.defineProperty(navigator, 'mediaDevices', { value: mediaDevices, configurable: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'mediaDevices'))

  const worker = { run: async () => null as never, destroy: () => {} }
  const scanner = createScanner({ language: 'en', onAttach: async () => true, onClose: () => {}, worker })
  const camera = createScanCamera(scanner)
  await camera.start()
  expect(camera.getSnapshot().stream).toBe(stream)
  await scanner.during(
    t => t('Preparing scans…'),
    async () => expect(end).toHaveBeenCalledOnce(),
    () => t => t('Copied'),
  )
  expect(camera.getSnapshot().stream).toBeNull()
  scanner.dispose()
})
