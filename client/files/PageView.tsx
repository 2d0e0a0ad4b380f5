import type { SyntheticEvent } from 'react'

/** A document that brings its own look. No script runs in it. */
export function PageView({ html, name }: { html: string; name: string }) {
  function fit({ currentTarget: frame }: SyntheticEvent<HTMLIFrameElement>) {
    const page = frame.contentDocument!
    frame.style.height = `${page.documentElement.scrollHeight}px` // so that it scrolls with the viewer
    // Whoever has clicked into it still closes the viewer with Escape.
    page.addEventListener('keydown', ({ key }) =>
      frame.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })),
    )
  }
  return <iframe title={name} srcDoc={html} sandbox="allow-same-origin" className="media-viewer-page" onLoad={fit} />
}
