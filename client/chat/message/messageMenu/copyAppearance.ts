/** A picture of an element that looks the same wherever it stands: its styles come from its place, and are written down. */
export function copyAppearance(source: HTMLElement) {
  const copy = source.cloneNode(true) as HTMLElement
  const originals = [source, ...source.querySelectorAll<HTMLElement>('*')]
  const copies = [copy, ...copy.querySelectorAll<HTMLElement>('*')]
  for (const [at, element] of copies.entries()) {
    const look = getComputedStyle(originals[at]!)
    for (const name of element.getAttributeNames())
      if (['id', 'class', 'autoplay', 'style'].includes(name) || name.startsWith('data-')) element.removeAttribute(name)
    for (const property of look) element.style.setProperty(property, look.getPropertyValue(property), 'important')
    for (const property of ['animation', 'transition']) element.style.setProperty(property, 'none', 'important')
  }
  const { width, height } = source.getBoundingClientRect()
  for (const [property, value] of Object.entries({
    width: `${width}px`,
    height: `${height}px`,
    'max-width': 'none',
    margin: '0',
    'transform-origin': '0 0',
    'box-sizing': 'border-box',
    visibility: 'visible',
  }))
    copy.style.setProperty(property, value, 'important')
  return copy
}
