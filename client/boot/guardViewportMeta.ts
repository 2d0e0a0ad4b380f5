const VIEWPORT_CONTENT = 'width=device-width, initial-scale=1.0, viewport-fit=cover, interactive-widget=resizes-content'

/** Keeps the page as wide as the device, whatever an embedded script or the browser does to its head. */
export function guardViewportMeta() {
  function apply() {
    const [first, ...others] = document.querySelectorAll<HTMLMetaElement>('meta[name="viewport" i]')
    const meta = first ?? document.createElement('meta')
    for (const other of others) other.remove()
    if (meta.name !== 'viewport') meta.name = 'viewport'
    if (meta.content !== VIEWPORT_CONTENT) meta.content = VIEWPORT_CONTENT
    if (!meta.isConnected) document.head.append(meta)
  }
  apply()
  const observer = new MutationObserver(changes => {
    const concerns = ({ type, target }: MutationRecord) => type === 'childList' || target instanceof HTMLMetaElement
    if (changes.some(concerns)) apply()
  })
  const attributeFilter = ['name', 'content']
  observer.observe(document.head, { childList: true, subtree: true, attributes: true, attributeFilter })
  window.addEventListener('pageshow', apply) // a page that comes back from the browser's memory
}
