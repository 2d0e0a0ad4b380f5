import type { PDFDocumentProxy } from 'pdfjs-dist'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '#client/files/shared/lateCopy.ts'
import { openPdf } from '#client/files/shared/openPdf.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

interface AttachmentPdfPreviewProps {
  bytes: Uint8Array
  fileName: string
  /** Neither the document nor this page of it can be drawn. */
  onError: (error: unknown) => void
}

/** A PDF document, page by page. */
export default function AttachmentPdfPreview({ bytes, fileName, onError }: AttachmentPdfPreviewProps) {
  const t = useText()
  const [pdf, setPdf] = useState<PDFDocumentProxy>()
  const [number, setNumber] = useState(1)
  const tell = useEffectEvent(onError)

  useEffect(() => {
    const opening = openPdf(bytes)
    let isWanted = true
    opening.promise.then(
      opened => isWanted && setPdf(opened),
      error => isWanted && tell(error),
    )
    return () => {
      isWanted = false
      void opening.destroy().catch(() => {})
    }
  }, [bytes])

  const count = pdf?.numPages
  return (
    <section aria-label={fileName || t('Document preview')} className="pdf-preview">
      <div role="toolbar" className="pdf-preview-tools">
        <RiridaIconButton label={t('Previous page')} disabled={number === 1} onClick={() => setNumber(number - 1)}>
          <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
        <output>{t('Page {0} of {1}', number, count ?? '…')}</output>
        <RiridaIconButton
          label={t('Next page')}
          disabled={!count || number >= count}
          onClick={() => setNumber(number + 1)}
        >
          <RiridaChevronRight size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
      </div>
      {pdf ? <PdfPage pdf={pdf} number={number} onError={onError} /> : <Spinner label={t('Rendering page…')} />}
    </section>
  )
}

interface PdfPageProps {
  pdf: PDFDocumentProxy
  number: number
  onError: (error: unknown) => void
}

function PdfPage({ pdf, number, onError }: PdfPageProps) {
  const t = useText()
  const canvas = useRef<HTMLCanvasElement>(null)
  const [width, setWidth] = useState(0)
  const [drawn, setDrawn] = useState<{ number: number; text: string }>()
  const tell = useEffectEvent(onError)

  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => setWidth(Math.round(entry!.contentRect.width)))
    observer.observe(canvas.current!.parentElement!)
    return () => observer.disconnect()
  }, [])

  useEffect(() => {
    if (!width) return
    let stop = () => {}
    let isWanted = true
    async function draw() {
      const page = await pdf.getPage(number)
      const { width: own } = page.getViewport({ scale: 1 })
      const scale = Math.min(3, Math.max(0.2, width / own))
      const ratio = Math.min(2, window.devicePixelRatio || 1) // large pages would fill a phone's memory
      const viewport = page.getViewport({ scale: scale * ratio })
      const { items } = await page.getTextContent()
      if (!isWanted || !canvas.current) return
      // Drawn aside, so that the page before stays until this one is there.
      const sheet = new OffscreenCanvas(Math.round(viewport.width), Math.round(viewport.height))
      const task = page.render({ canvas: null, canvasContext: sheet.getContext('2d') as never, viewport })
      stop = () => task.cancel()
      await task.promise
      if (!isWanted || !canvas.current) return
      const { width: across, height } = sheet
      Object.assign(canvas.current, { width: across, height })
      canvas.current.style.maxWidth = `${across / ratio}px`
      canvas.current.getContext('2d')!.drawImage(sheet, 0, 0)
      setDrawn({ number, text: items.map(item => ('str' in item ? item.str : '')).join(' ') })
    }
    draw().catch(error => isWanted && tell(error))
    return () => {
      isWanted = false
      stop()
    }
  }, [pdf, number, width])

  const isDrawn = drawn?.number === number
  return (
    <div className="pdf-preview-page">
      {!isDrawn && <Spinner label={t('Rendering page…')} />}
      <canvas ref={canvas} aria-label={t('Page {0}', number)} data-rendered={isDrawn} />
      {isDrawn && (
        <p dir="auto" className="sr-only">
          {drawn.text}
        </p>
      )}
    </div>
  )
}
