import { type ReactNode, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useText } from '#client/calls/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

interface DocumentPictureInPicture {
  requestWindow: (size: { width: number; height: number }) => Promise<Window>
}
const opener = () => (window as { documentPictureInPicture?: DocumentPictureInPicture }).documentPictureInPicture
const canFloatVideo = () =>
  document.pictureInPictureEnabled || 'webkitSetPresentationMode' in HTMLVideoElement.prototype

/** Shows the call in a small window over all others: what `draw` does, or where a browser can not do that, who speaks. */
export function useFloatingWindow(title: string, draw: (close: () => void) => ReactNode, floor: string) {
  const t = useText()
  const [floating, setFloating] = useState<Window | null>(null)
  /** How to end the video that takes the place of such a window. */
  const [closeVideo, setCloseVideo] = useState<() => void>()
  const speaking = useRef(floor)
  useEffect(() => void (speaking.current = floor), [floor])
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
    if (!opener()) {
      const { floatVideo } = await import('#client/calls/stage/floatVideo.ts')
      const close = await floatVideo(
        () => speaking.current,
        () => setCloseVideo(undefined),
      )
      return setCloseVideo(() => close)
    }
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
  const isOpen = !!floating || !!closeVideo
  function toggle() {
    if (!isOpen) return void attempt(open, { failed: t('This browser does not show the call in a window of its own') })
    setFloating(null)
    closeVideo?.()
  }
  return {
    isSupported: !!opener() || canFloatVideo(),
    isOpen,
    /** As the browser wishes. It may ask for a click, and this was none. */
    float: () => isOpen || void open().catch(() => {}),
    toggle,
    portal:
      floating &&
      createPortal(
        draw(() => setFloating(null)),
        floating.document.body,
      ),
  }
}
