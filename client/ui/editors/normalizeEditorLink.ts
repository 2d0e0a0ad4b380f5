const schemes = ['http:', 'https:', 'mailto:', 'tel:']

/** People leave out how an address begins: "example.com:8080/about" and "ada@example.com". */
function withScheme(address: string) {
  const [name = ''] = address.split(/[/?#]/, 1)
  if (/^[^\s:@]+@[^\s:@]+$/.test(name)) return `mailto:${address}`
  return /^[^\s:@.]+(\.[^\s:@.]+)+(:\d+)?$/.test(name) ? `https://${address}` : address
}

/** Where a link may lead, in whole: a name without a scheme or a dot is a page of ours. Empty if it may not lead there. */
export function normalizeEditorLink(text: string) {
  const address = withScheme(text.trim())
  if (!address || !URL.canParse(address, window.location.origin)) return ''
  const { protocol, href } = new URL(address, window.location.origin)
  return schemes.includes(protocol) ? href : ''
}
