import { downloadFile } from '#client/core/files/downloads.ts'
import { fetchFileResponse } from '#client/core/files/fetchFileResponse.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'

/** Asks for the first byte of a file: if the server does not give it out, this fails with its reason. */
export async function checkServed(address: string, signal?: AbortSignal) {
  const request = { headers: { range: 'bytes=0-0' }, includeErrorDetails: true, signal }
  const { body } = await fetchFileResponse(address, request)
  await body?.cancel()
  return true
}

/** Saves a file of a library under its name there. `open` asks the server for an address that lets people save it. */
export async function downloadDocumentFile(name: string, open: () => Promise<{ path: string }>) {
  const { path } = await open()
  const address = resolveApiUrl(`${path}&name=${encodeURIComponent(name)}`)
  await checkServed(address)
  await downloadFile(address, name, { serverAttachment: true })
}
