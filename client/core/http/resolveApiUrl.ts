/** Where the server's interface is: on the page's own origin, unless the build sets another address. */
export const apiBase: string = import.meta.env.VITE_API_BASE?.trim() || '/api'

/** The address of a picture or another file that a record names by its path on the server. */
export function resolveApiUrl(path: unknown, base = apiBase, origin = window.location.origin) {
  const address = typeof path === 'string' ? path.trim() : ''
  const isServerPath = /^\/(?!\/|branding\/)/.test(address) // the branding comes with the page
  if (!isServerPath) return address
  return new URL(base, origin).href.replace(/(\/api)?\/?$/, '') + address
}
