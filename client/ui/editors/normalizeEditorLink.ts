const schemes = ['http:', 'https:', 'mailto:', 'tel:']

/** Where a link may lead, in whole: without a scheme it is a page of ours. Empty if it may not lead there. */
export function normalizeEditorLink(text: string) {
  const address = text.trim()
  if (!address || !URL.canParse(address, window.location.origin)) return ''
  const { protocol, href } = new URL(address, window.location.origin)
  return schemes.includes(protocol) ? href : ''
}
