const native = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollLeft')

/**
 * The `ref` of an area that scrolls sideways under a dragged card. Right to left, browsers count `scrollLeft` from the right edge,
 * and down from zero. Whoever drags counts from the left, and would never scroll: here the area does so too.
 */
export function scrollFromLeft(area: HTMLElement | null) {
  if (!area || !native) return
  const hidden = () => (document.dir === 'rtl' ? area.scrollWidth - area.clientWidth : 0)
  Object.defineProperty(area, 'scrollLeft', {
    configurable: true,
    get: () => (native.get!.call(area) as number) + hidden(),
    set(left: number) {
      native.set!.call(area, left - hidden())
    },
  })
}
