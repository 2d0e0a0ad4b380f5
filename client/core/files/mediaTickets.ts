import { fileError } from '#client/core/files/errors.ts'
import { fetchFileResponse } from '#client/core/files/fetchFileResponse.ts'
import { isDocumentPath, isUploadPath, normalizeMediaUrl, parseAddress } from '#client/core/files/fileAddresses.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { MEDIA_TICKET_MS } from '#common/files/uploads.ts'

const MOST_TICKETS = 128
/** A player that begins with an old ticket still gets some minutes out of it. */
const LIFETIME_MS = MEDIA_TICKET_MS / 2

const tickets = new Map<string, { url: string; expiresAt: number }>() // the oldest first
let generation = 0

registerAccountCleanup(() => {
  generation += 1
  tickets.clear()
})

const keyOf = (address: string, download = false, workspaceId = getActiveWorkspaceId()) =>
  JSON.stringify([normalizeMediaUrl(address), download, workspaceId])

/** The ticket that is there already, or an empty text. */
export function cachedMediaTicketUrl(address: string, download?: boolean, workspaceId?: string) {
  const ticket = tickets.get(keyOf(address, download, workspaceId))
  return ticket && ticket.expiresAt > Date.now() ? ticket.url : ''
}

/** The next call asks the server again. A player that fails does this first. */
export const forgetMediaTicketUrl = (address: string, download?: boolean, workspaceId?: string) =>
  void tickets.delete(keyOf(address, download, workspaceId))

/** Players and links send no session: they get an address that opens the one file for some minutes. */
export async function resolveMediaTicketUrl(
  address: string,
  signal?: AbortSignal,
  download = false,
  workspaceId = getActiveWorkspaceId(),
) {
  const cleaned = normalizeMediaUrl(address)
  const url = parseAddress(cleaned)
  const isDocument = !!url && isDocumentPath(url.pathname)
  // What somebody has been lent opens by itself, also for visitors.
  const isLent = ['share', 'grant'].some(name => url?.searchParams.has(name))
  const isUpload = !!url && isUploadPath(url.pathname) && !isLent
  if (!isDocument && !isUpload) return cleaned
  const cached = cachedMediaTicketUrl(address, download, workspaceId)
  if (cached) return cached

  const asked = { generation, at: Date.now() }
  const response = await fetchFileResponse(`${url.origin}${url.pathname}/media`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ download }),
    signal,
    workspaceId,
    includeErrorDetails: true,
  })
  const { grant, path } = (await response.json()) as { grant?: unknown; path?: unknown }
  let ticket: string
  if (isUpload) {
    if (typeof grant !== 'string' || !grant) throw fileError('NO_TICKET')
    url.searchParams.set('grant', grant)
    ticket = url.href
  } else {
    if (typeof path !== 'string' || !/^\/documents\/storage\/media\/[^/]+$/.test(path)) throw fileError('NO_TICKET')
    ticket = `${url.origin}/api${path}`
  }
  if (asked.generation === generation && !signal?.aborted) {
    const entry = { url: ticket, expiresAt: asked.at + LIFETIME_MS }
    setWithLimit(tickets, keyOf(address, download, workspaceId), entry, MOST_TICKETS)
  }
  return ticket
}
