import { downloadError, fileError } from '#client/core/files/errors.ts'
import { apiFetchOptions, normalizeMediaUrl } from '#client/core/files/fileAddresses.ts'
import { unanswered } from '#client/core/http/RequestError.ts'

export interface FileRequest extends RequestInit {
  workspaceId?: string
  /** Puts the code and the words of a refusal on the error. */
  includeErrorDetails?: boolean
  /** The caller has the file already, and asks whether it is still the same. */
  allowNotModified?: boolean
}

const MOST_ERROR_BYTES = 8192

/** Asks for a file by its address, in the person's name where it is ours. */
export async function fetchFileResponse(address: string, options: FileRequest = {}) {
  const { workspaceId, includeErrorDetails, allowNotModified, ...request } = options
  const url = normalizeMediaUrl(address)
  if (!url) throw fileError('NO_ADDRESS')
  const own = apiFetchOptions(url, workspaceId)
  const headers = new Headers(own.headers)
  new Headers(request.headers).forEach((value, name) => headers.set(name, value))
  const response = await fetch(url, { ...own, ...request, headers }).catch(error => {
    // Browsers say it as if it were a mistake in the program. So people read that the connection is lost.
    throw error instanceof TypeError ? unanswered() : error
  })
  if (response.ok || (allowNotModified && response.status === 304)) return response
  const details = includeErrorDetails ? await readRefusal(response) : undefined
  await response.body?.cancel().catch(() => {})
  throw downloadError(response.status, details)
}

/** Whoever sends a long answer to say no is not our server. */
async function readRefusal(response: Response) {
  if (!response.headers.get('content-type')?.includes('json')) return {}
  const reader = response.body?.getReader()
  const decoder = new TextDecoder()
  let text = ''
  let size = 0
  try {
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      size += piece.value.length
      if (size > MOST_ERROR_BYTES) return {}
      text += decoder.decode(piece.value, { stream: true })
    }
    const { code, message, translations } = JSON.parse(text)
    return { code, message, translations }
  } catch {
    return {}
  } finally {
    reader?.releaseLock()
  }
}
