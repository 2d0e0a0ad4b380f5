import type { StoredFile } from '#server/core/files/files.ts'
import { isShown } from '#server/core/files/fileType.ts'

/** Whatever somebody has uploaded, it can not act in its reader's name. */
export function headersFor({ name, type, isOpen }: Pick<StoredFile, 'name' | 'type' | 'isOpen'>, isDownload: boolean) {
  const disposition = isDownload || !isShown(type) ? 'attachment' : 'inline'
  const fileName = encodeURIComponent(name).replace(/['()*]/g, letter => `%${letter.charCodeAt(0).toString(16)}`)
  return {
    'content-type': type === 'text/plain' ? 'text/plain; charset=utf-8' : type,
    'content-disposition': `${disposition}; filename*=UTF-8''${fileName}`,
    'x-content-type-options': 'nosniff',
    // Browsers show no PDF in a sandbox, since they have one of their own for it.
    ...(type !== 'application/pdf' && { 'content-security-policy': 'sandbox' }),
    // A file never changes, but who may read it does.
    'cache-control': isOpen ? 'public, max-age=31536000, immutable' : 'private, no-cache',
  }
}
