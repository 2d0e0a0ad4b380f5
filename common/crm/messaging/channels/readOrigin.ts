// Browsers and Node both have it.
declare class URL {
  constructor(text: string)
  static canParse(text: string): boolean
  readonly href: string
  readonly origin: string
}

/** The website at this address, if it is one: encrypted, and without a page, a name or a sign that stands for several. */
export function readOrigin(text: string) {
  const address = URL.canParse(text.trim()) ? new URL(text.trim()) : undefined
  const isPlain = address?.href === `${address?.origin}/` && /^https:\/\/[a-z\d.-]+(:\d+)?$/.test(address.origin)
  return isPlain ? address.origin : undefined
}
