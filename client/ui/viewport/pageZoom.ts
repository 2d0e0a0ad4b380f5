import type { CSSProperties } from 'react'

const zoomOf = (element: Element | null, view: Window) =>
  Number(element && view.getComputedStyle(element).getPropertyValue('zoom')) || 1

/** How much a style sheet enlarges the page as a whole. The browser's own zoom does not count: it enlarges pixels. */
export const pageZoomFactor = (view: Window = window) =>
  zoomOf(view.document.documentElement, view) * zoomOf(view.document.body, view)

let known: number | undefined
const forget = () => void (known = undefined)

/**
 * The same for whoever draws. To answer, the browser has to work out the styles of the whole page, so it is asked again only after
 * something that comes before a change: another size of the window, or a new press.
 */
export function knownPageZoom() {
  if (known !== undefined) return known
  for (const name of ['resize', 'pointerdown']) window.addEventListener(name, forget, { once: true })
  return (known = pageZoomFactor())
}

/** What measures so much on the screen has this length in a style. */
export const toPageUnits = (length: number, view: Window = window) => length / pageZoomFactor(view)

const pixels = String.raw`(-?\d+(?:\.\d+)?)px`
const translation = new RegExp(String.raw`translate\(${pixels},\s*${pixels}\)`, 'g')

/** A style whose fixed place and translations were measured on the screen. */
export function zoomCorrectedStyle<Style extends CSSProperties | undefined>(
  style: Style,
  view: Window = window,
): Style {
  const zoom = pageZoomFactor(view)
  if (!style || zoom === 1) return style
  const corrected: CSSProperties = { ...style }
  if (style.position === 'fixed')
    for (const side of ['top', 'left', 'width', 'height'] as const) {
      const length = style[side]
      if (typeof length === 'number') corrected[side] = length / zoom
    }
  if (style.transform)
    corrected.transform = style.transform.replace(
      translation,
      (_, x, y) => `translate(${Number(x) / zoom}px, ${Number(y) / zoom}px)`,
    )
  return corrected as Style
}
