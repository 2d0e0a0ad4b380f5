import { downloadFile } from '#client/core/files/downloads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'

/** Saves a file of a library under its name there. `open` asks the server for an address that lets people save it. */
export async function downloadDocumentFile(name: string, open: () => Promise<{ path: string }>) {
  const { path } = await open()
  const address = resolveApiUrl(`${path}&name=${encodeURIComponent(name)}`)
  await downloadFile(address, name, { serverAttachment: true })
}
