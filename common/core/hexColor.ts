/** A colour such as "#ABC" or "#aabbcc" in six small digits, or null for what is none. */
export function normalizeHexColor(color: unknown) {
  const [, digits] = /^#([\da-f]{6}|[\da-f]{3})$/.exec(String(color).trim().toLowerCase()) ?? []
  return digits ? `#${digits.length === 3 ? digits.replace(/./g, '$&$&') : digits}` : null
}
