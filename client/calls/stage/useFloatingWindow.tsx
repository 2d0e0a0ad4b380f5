import { type ReactNode, useEffect, useState } from 'react'
import { createPortal } from 'react-dom'

interface DocumentPictureInPicture {
  requestWindow: (size: { width: number; height: number }) => Promise<Window>
}
const opener = () => (window as { documentPictureInPicture?: DocumentPictureInPicture }).documentPictureInPicture

/** Shows something in a small window over all others, where the browser can. */
export function useFloatingWindow(title: string, draw: () => ReactNode) {
  const [floating, setFloating] = useState<Window | null>(null)
  useEffect(() => () => floating?.close(), [floating])

  async function toggle() {
    if (floating) return setFloating(null)
    const next = await opener()!.requestWindow({ width: 336, height: 384 })
    const { documentElement: page, head, body } = next.document
    const { lang, dir, dataset, className } = document.documentElement
    Object.assign(page, { lang, dir, className })
    Object.assign(page.dataset, dataset)
    next.document.title = title
    for (const sheet of document.querySelectorAll('link[rel=stylesheet], style')) head.append(sheet.cloneNode(true))
    body.className = document.body.className
    next.addEventListener('pagehide', () => setFloating(null))
    setFloating(next)
  }
  return {
    isSupported: !!opener(),
    isOpen: !!floating,
    toggle: () => void toggle().catch(() => {}), // the browser asks for a click, and this was none
    portal: floating && createPortal(draw(), floating.document.body),
  }
}
