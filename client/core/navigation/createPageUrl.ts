type Query = Record<string, string | number | boolean | null | undefined>

/**
 * The address of a page inside the application: `createPageUrl('ListView', { list_id: id })`. Parameters without a value
 * are left out. The name may bring a query of its own, as texts from the server do. Ask `hasPage` before you draw a link
 * to a page of another feature.
 */
export function createPageUrl(page: string, query: Query = {}) {
  const parameters = new URLSearchParams()
  for (const [name, value] of Object.entries(query))
    if (value !== undefined && value !== null && value !== '') parameters.set(name, String(value))
  const joint = parameters.size ? (page.includes('?') ? '&' : '?') : ''
  return `/${page.replace(/^\/+/, '')}${joint}${parameters}`
}
