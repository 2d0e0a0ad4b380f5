import { safeFileName } from '#client/core/files/safeFileName.ts'
import { apiBase, resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { accessTokenStore, getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'

/** Where the server's interface is, and on which hosts the product has it: the same files are on all of them. */
const here = {
  base: apiBase,
  hosts: String(import.meta.env.VITE_API_ORIGINS ?? '')
    .split(/[\s,]+/)
    .filter(Boolean),
}

const page = () => window.location.origin

/** What an address means on this page, or null if it means nothing. */
export const parseAddress = (address: string) => (URL.canParse(address, page()) ? new URL(address, page()) : null)

const baseOrigin = (base: string) => parseAddress(base)?.origin ?? page()

/** Only these ever get the session. */
export function apiOrigins({ base, hosts } = here) {
  const own = baseOrigin(base)
  return new Set([page(), own, ...(hosts.includes(own) ? hosts : [])])
}

export const isUploadPath = (path: string) => /^\/api\/uploads\/(google-drive|platform)\/[^/]+$/i.test(path)
export const isDocumentPath = (path: string) => /\/api\/documents\/storage\/files\/[\da-f]{64}$/.test(path)

/** The address, if a page may follow it. One of the product's other hosts gives way to the one that this page uses. */
export function normalizeMediaUrl(value: unknown, { base, hosts } = here) {
  const address = typeof value === 'string' ? value.trim() : ''
  if (!address || address === '#') return ''
  const url = parseAddress(address)
  if (!url || !['https:', 'http:', 'blob:'].includes(url.protocol)) return ''
  const own = baseOrigin(base)
  const isElsewhere = url.origin !== own && hosts.includes(url.origin) && hosts.includes(own)
  if (isElsewhere && /^\/(api|uploads)\//.test(url.pathname)) return own + url.pathname + url.search + url.hash
  return address
}

/** The address under which a stored picture or file is shown. */
export const resolveMediaUrl = (value: unknown) => resolveApiUrl(normalizeMediaUrl(value))

/** Other hosts let no page read their files, and none of them needs to know who looks at what. */
export function isFetchableFileUrl(address: unknown) {
  const url = parseAddress(normalizeMediaUrl(address) || 'about:blank')
  return !!url && (url.protocol === 'blob:' || apiOrigins().has(url.origin))
}

/** Foreign hosts learn nothing about who asks. */
export function apiFetchOptions(address: string, workspaceId = getActiveWorkspaceId()) {
  const headers: Record<string, string> = {}
  const url = parseAddress(address)
  if (!url || url.protocol === 'blob:' || !apiOrigins().has(url.origin))
    return { cache: 'no-store', credentials: 'omit', headers } as const
  const token = accessTokenStore.get()
  if (token) headers.authorization = `Bearer ${token}`
  if (workspaceId) headers['x-workspace-id'] = workspaceId
  return { cache: 'no-store', credentials: 'include', headers } as const
}

/** Where the server gives the file to be saved, or an empty text for files that are not on it. */
export function serverDownloadUrl(address: string, name = '') {
  const url = parseAddress(address)
  if (!url || !apiOrigins().has(url.origin)) return ''
  const isOpen = /^\/uploads\/[^/]+$/i.test(url.pathname)
  if (!isOpen && !isUploadPath(url.pathname)) return ''
  url.searchParams.set('download', '1')
  if (isOpen && name) url.searchParams.set('name', safeFileName(name))
  return url.href
}
