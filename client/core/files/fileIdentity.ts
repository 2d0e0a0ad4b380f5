import { apiOrigins, isUploadPath, normalizeMediaUrl, parseAddress } from '#client/core/files/fileAddresses.ts'
import { safeFileName } from '#client/core/files/safeFileName.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

export const currentAccountWorkspace = () => ({ account: getAccountId(), workspace: getActiveWorkspaceId() })

const identityOf = (address: string, name: string, { account, workspace } = currentAccountWorkspace()) =>
  [account, workspace, normalizeMediaUrl(address), safeFileName(name)] as const

/** Under this the page knows a file: the same address can be another file to somebody else. */
export const fileCacheKey = (address: string, name: string, owner = currentAccountWorkspace()) =>
  JSON.stringify(identityOf(address, name, owner))

/** The id of a copy on the device. It stays when the token in the address changes. */
export async function savedFileId(address: string, name: string, owner = currentAccountWorkspace()) {
  const [account, workspace, cleaned, safeName] = identityOf(address, name, owner)
  const key = JSON.stringify([account, workspace, withoutToken(cleaned), safeName])
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(key))
  return Array.from(new Uint8Array(hash), byte => byte.toString(16).padStart(2, '0')).join('')
}

function withoutToken(address: string) {
  const url = parseAddress(address)
  if (!url || !apiOrigins().has(url.origin) || !isUploadPath(url.pathname)) return address
  url.searchParams.delete('token')
  return url.href
}
