import '#client/files/shared/lateCopy.ts'
import { fetchFileResponse } from '#client/core/files/fetchFileResponse.ts'
import { MAX_PREVIEW_BYTES } from '#common/files/fileKinds.ts'

export const tooLarge = () =>
  Object.assign(new Error('This file is too large to preview. Download it if permitted.'), {
    code: 'FILE_PREVIEW_TOO_LARGE',
  })

/** Reads no more than this, whatever the server says about the length. */
export async function readCappedBody(response: Response, signal?: AbortSignal, limit = MAX_PREVIEW_BYTES) {
  const reader = response.body?.getReader()
  const pieces: Uint8Array<ArrayBuffer>[] = []
  let size = 0
  try {
    if (Number(response.headers.get('content-length')) > limit) throw tooLarge()
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      signal?.throwIfAborted()
      size += piece.value.length
      if (size > limit) throw tooLarge()
      pieces.push(piece.value)
    }
  } catch (error) {
    await reader?.cancel().catch(() => {})
    throw error
  }
  return new Uint8Array(await new Blob(pieces).arrayBuffer())
}

/** The bytes of a file to look at. One that the browser still has is only asked after. */
export async function fetchPreviewBytes(address: string, limit: number, signal: AbortSignal) {
  const request = { signal, cache: 'no-cache', includeErrorDetails: true } as const
  return readCappedBody(await fetchFileResponse(address, request), signal, limit)
}
