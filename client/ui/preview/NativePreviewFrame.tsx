import '#client/ui/preview/preview.css'
import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useText } from '#client/ui/preview/copy.ts'

interface NativePreviewFrameProps {
  /** What it shows, for screen readers: they read nothing of the content. */
  label: string
  children: ReactNode
  className?: string
  /** The class of the page on which the content stands otherwise. */
  surfaceClassName?: string
}

/** Shows a part of the product as a picture of itself: people can scroll in it, and nothing else. */
export function NativePreviewFrame({ label, children, className, surfaceClassName }: NativePreviewFrameProps) {
  const t = useText()
  const frame = useRef<HTMLDivElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const [overflows, setOverflows] = useState(false)
  useLayoutEffect(() => {
    const { current: element } = frame
    if (!element) return
    const measure = () =>
      setOverflows(element.scrollHeight > element.clientHeight + 1 || element.scrollWidth > element.clientWidth + 1)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    observer.observe(content.current!)
    return () => observer.disconnect()
  }, [])
  return (
    <section aria-label={label} className={classNames('rd-preview', className)}>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex, jsx-a11y/prefer-tag-over-role -- is scrolled with the keyboard */}
      <div ref={frame} role="group" aria-label={label} tabIndex={0} className="rd-preview-frame">
        <div ref={content} inert aria-hidden className={surfaceClassName}>
          {children}
        </div>
      </div>
      {overflows && <p className="rd-preview-hint">{t('Scroll to see the full preview.')}</p>}
    </section>
  )
}
