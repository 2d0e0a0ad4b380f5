import './Avatar.css'
import type { ComponentProps, CSSProperties } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'

interface AvatarProps extends ComponentProps<'span'> {
  /** In pixels. */
  size?: number
  /** The person's own colour, for the letters and their ground. */
  color?: string
}

/** A person's picture with their letters under it. Give it an `aria-label` where no name stands beside it. */
export function Avatar({ size, color, className, style, ...props }: AvatarProps) {
  const look = { '--size': size && `${size}px`, '--who': color, ...style } as CSSProperties
  const role = props['aria-label'] ? 'img' : undefined
  return <span role={role} className={classNames('rd-avatar', className)} style={look} {...props} />
}

/** There as long as some pictures are missing. */
let waiting: AbortController | undefined

/** Pictures that could not be loaded are tried again once the connection is back, or the person. */
function tryAgain() {
  if (document.hidden || !navigator.onLine) return
  waiting?.abort()
  waiting = undefined
  for (const picture of document.querySelectorAll<HTMLImageElement>('.rd-avatar > img[hidden]')) {
    picture.hidden = false
    picture.src = picture.getAttribute('src')!
  }
}

function tryAgainLater() {
  if (waiting) return
  waiting = new AbortController()
  const { signal } = waiting
  for (const type of ['online', 'pageshow', 'visibilitychange']) window.addEventListener(type, tryAgain, { signal })
}

/** Covers the letters when it is there, and leaves them when it can not be loaded. */
export function AvatarImage({ src, alt = '', ...props }: ComponentProps<'img'>) {
  if (!src) return null
  return (
    <img
      key={src}
      src={src}
      alt={alt}
      loading="lazy"
      decoding="async"
      onLoad={event => (event.currentTarget.dataset.loaded = '')}
      onError={event => {
        event.currentTarget.hidden = true
        tryAgainLater()
      }}
      {...props}
    />
  )
}

export function AvatarFallback(props: ComponentProps<'span'>) {
  return <span aria-hidden {...props} />
}
