const drawn = [
  'fill',
  'stroke',
  'stroke-width',
  'stroke-linejoin',
  'stroke-linecap',
  'font-family',
  'font-size',
  'font-weight',
  'direction',
  'unicode-bidi',
  'text-anchor',
  'dominant-baseline',
  'paint-order',
]

/** The drawing as a file of its own, which looks the same without our styles. */
export function svgFileOf(svg: SVGSVGElement) {
  const copy = svg.cloneNode(true) as SVGSVGElement
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg')
  const { width, height } = svg.viewBox.baseVal
  copy.setAttribute('width', String(width))
  copy.setAttribute('height', String(height))
  const copies = copy.querySelectorAll<SVGElement>('*')
  for (const [at, element] of svg.querySelectorAll<SVGElement>('*').entries()) {
    const style = getComputedStyle(element)
    const twin = copies[at]!
    for (const property of drawn) twin.style.setProperty(property, style.getPropertyValue(property))
    for (const name of ['tabindex', 'role', 'class', 'aria-pressed']) twin.removeAttribute(name)
  }
  copy.removeAttribute('class')
  copy.removeAttribute('style')
  // Light words on nothing would be lost on white paper.
  copy.style.background = getComputedStyle(document.body).backgroundColor
  return new Blob([new XMLSerializer().serializeToString(copy)], { type: 'image/svg+xml;charset=utf-8' })
}
