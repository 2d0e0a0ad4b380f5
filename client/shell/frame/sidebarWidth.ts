import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { toPageUnits } from '#client/ui/viewport/pageZoom.ts'
import { readViewportWidth } from '#client/ui/viewport/viewportSize.ts'

// How wide the sidebar is: as people like it on this device, and never so wide that the page has no room.

const KEY = 'ririda:context-sidebar-width'

const rangeFor = (viewportWidth: number) => ({
  usual: viewportWidth < 1024 ? 208 : 256,
  least: 176,
  most: Math.max(208, Math.min(480, Math.round(viewportWidth * 0.36))),
})

const clamp = (width: number, { least, most }: ReturnType<typeof rangeFor>) => Math.min(most, Math.max(least, width))

export function limitSidebarWidth(width: number, viewportWidth = readViewportWidth()) {
  const range = rangeFor(viewportWidth)
  return Number.isFinite(width) && width > 0 ? clamp(Math.round(width), range) : range.usual
}

/** Nothing for somebody who has left it as it is: then it follows the window. */
export const readInitialSidebarWidth = () => Number(deviceStorage.get(KEY)) || 0

export function keepSidebarWidth(width: number) {
  if (width) deviceStorage.set(KEY, String(width))
  else deviceStorage.remove(KEY)
}

export interface LabelMetrics {
  availableWidth: number
  naturalWidth: number
}

/** The least width at which every name is whole, and never less than the usual one. */
export function fitContextSidebarWidth(
  currentWidth: number,
  labels: readonly LabelMetrics[],
  viewportWidth = readViewportWidth(),
  spare = 2,
) {
  const range = rangeFor(viewportWidth)
  const current = clamp(currentWidth, range)
  const wanted = labels
    .filter(({ availableWidth, naturalWidth }) => availableWidth > 0 && naturalWidth > 0)
    .map(({ availableWidth, naturalWidth }) => current - availableWidth + naturalWidth + Math.max(0, spare))
  return clamp(Math.ceil(Math.max(range.usual, ...wanted)), range)
}

/** How wide the names in the sidebar are, and how wide they would like to be. */
export function measureLabels(sidebar: Element): LabelMetrics[] {
  const range = document.createRange()
  return [...sidebar.querySelectorAll<HTMLElement>('[data-sidebar-autofit-label]')].map(label => {
    range.selectNodeContents(label.firstElementChild ?? label)
    return {
      availableWidth: toPageUnits(label.getBoundingClientRect().width),
      // What is cut off has its whole width all the same.
      naturalWidth: Math.ceil(Math.max(toPageUnits(range.getBoundingClientRect().width), label.scrollWidth - 1)),
    }
  })
}
