import type { ScannerReply, ScannerRequest } from '#client/documents/scanner/createScannerWorkerClient.ts'
import { detectPageCorners } from '#client/documents/scanner/worker/detectPageCorners.ts'
import { visionReady } from '#client/documents/scanner/worker/vision.ts'
import { warpAndFilterPage } from '#client/documents/scanner/worker/warpAndFilterPage.ts'

self.addEventListener('message', ({ data }: MessageEvent<ScannerRequest>) => void answer(data))

async function answer({ id, action, image, corners, settings, maxEdge }: ScannerRequest) {
  const reply = (said: ScannerReply, moved: Transferable[] = []) => self.postMessage(said, { transfer: moved })
  try {
    await visionReady
    if (action === 'detect') return reply({ id, result: detectPageCorners(image) })
    const result = warpAndFilterPage(image, corners, settings, maxEdge)
    reply({ id, result }, [result.data.buffer])
  } catch (error) {
    reply({ id, error: (error as Error | undefined)?.message || 'PROCESSING_FAILED' })
  }
}
