import { type ReactNode, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'

interface DocumentPictureInPicture {
  requestWindow: (size: { width: number; height: number }) => Promise<Window>
}
const opener = () => (window as { documentPictureInPicture?: DocumentPictureInPicture }).documentPictureInPicture

/** Shows something in a small window over all others, where the browser can. */
export function useFloatingWindow(title: string, draw: () => ReactNode) {
  const [floating, setFloating] = useState<Window | null>(null)
  /** It came by itself, and goes by itself as soon as its page is seen again. */
  const [isPassing, setIsPassing] = useState(false)
  useEffect(() => () => floating?.close(), [floating])
  useEffect(() => {
    if (!floating || !isPassing) return
    const leave = () => !document.hidden && setFloating(null)
    document.addEventListener('visibilitychange', leave)
    return () => document.removeEventListener('visibilitychange', leave)
  }, [floating, isPassing])

  async function open() {
    const next = await opener()!.requestWindow({ width: 336, height: 384 })
    const { documentElement: page, head, body } = next.document
    const { lang, dir, dataset, className } = document.documentElement
    Object.assign(page, { lang, dir, className })
    Object.assign(page.dataset, dataset)
    next.document.title = title
    for (const sheet of document.querySelectorAll('link[rel=stylesheet], style')) head.append(sheet.cloneNode(true))
    body.className = document.body.className
    next.addEventListener('pagehide', () => setFloating(null))
    setIsPassing(document.hidden)
    setFloating(next)
  }
  const float = () => void open().catch(() => {}) // the browser asks for a click, and this was none
  return {
    isSupported: !!opener(),
    isOpen: !!floating,
    float: () => !floating && float(),
    toggle: () => (floating ? setFloating(null) : float()),
    portal: floating && createPortal(draw(), floating.document.body),
  }
}
