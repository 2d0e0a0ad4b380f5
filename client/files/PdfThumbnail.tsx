import { useEffect, useRef, useState } from 'react'
import { openPdf } from '#client/files/shared/openPdf.ts'
import { fetchPreviewBytes } from '#client/files/shared/readCappedBody.ts'
import { MAX_PREVIEW_BYTES } from '#common/files/fileKinds.ts'

const SHORTER_SIDE = 72
const LONGER_SIDE = 512

/** The first page of a PDF document, small. Of one that cannot be read, nothing. */
export default function PdfThumbnail({ address }: { address: string }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const [isDrawn, setIsDrawn] = useState(false)

  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    async function draw() {
      const opening = openPdf(await fetchPreviewBytes(address, MAX_PREVIEW_BYTES, signal))
      try {
        const page = await (await opening.promise).getPage(1)
        const { width, height } = page.getViewport({ scale: 1 })
        const scale = Math.min(SHORTER_SIDE / Math.min(width, height), LONGER_SIDE / Math.max(width, height))
        const viewport = page.getViewport({ scale: scale * Math.min(2, window.devicePixelRatio || 1) })
        if (signal.aborted || !canvas.current) return
        Object.assign(canvas.current, { width: Math.round(viewport.width), height: Math.round(viewport.height) })
        await page.render({ canvas: canvas.current, viewport }).promise
        setIsDrawn(true)
      } finally {
        await opening.destroy()
      }
    }
    draw().catch(() => {}) // the sign of its kind stays
    return () => controller.abort()
  }, [address])

  return <canvas ref={canvas} aria-hidden data-rendered={isDrawn} />
}
