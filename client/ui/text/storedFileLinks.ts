import { attachmentMediaUrl, type FileFacts, fileText } from '#client/core/files/attachments.ts'
import { apiOrigins, parseAddress, resolveMediaUrl } from '#client/core/files/fileAddresses.ts'

/** Files that the server keeps under a name made from what is in them. */
const storedPath = /^\/api\/(uploads\/platform|documents\/storage\/files)\/[\da-f]{64}$/
const previewPaths = [
  storedPath,
  /^\/api\/uploads\/google-drive\/[\w-]{12,}$/,
  /^\/api\/uploads\/task-attachments\/[^/]+\/[^/]+$/,
]

/** Whether a task's file lies beside the server itself, and not in the storage of the product or of a workspace. */
export function isLocalTaskAttachment(file: FileFacts) {
  const url = parseAddress(attachmentMediaUrl(file))
  if (url && storedPath.test(url.pathname)) return false
  const isLocal = fileText(file, 'storage_provider').toLowerCase() === 'local' || url?.protocol === 'task-attachment:'
  return isLocal || (!!url && /^\/uploads\/[^/]+$/.test(url.pathname))
}

/** Where the page shows a stored file, or an empty text for all that the server does not keep. */
export function apiFilePreviewUrl(address: string | null | undefined) {
  const url = parseAddress(resolveMediaUrl(address))
  if (!url || !apiOrigins().has(url.origin) || !previewPaths.some(path => path.test(url.pathname))) return ''
  url.searchParams.delete('download')
  url.searchParams.set('preview', '1')
  return url.href
}
