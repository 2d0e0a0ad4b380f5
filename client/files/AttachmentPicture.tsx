import { type ReactNode, useState } from 'react'
import { attachmentFileName, attachmentMediaUrl, type FileFacts } from '#client/core/files/attachments.ts'
import { resolveMediaUrl } from '#client/core/files/fileAddresses.ts'
import { apiFilePreviewUrl } from '#client/files/shared/storedFiles.ts'

/** A picture, as large as it is. What is known of it already shows until all of it is there. */
export function AttachmentPicture({ file, fallback }: { file: FileFacts; fallback: ReactNode }) {
  // What browsers do not know, as phones make it, the server can turn into something that they do.
  const addresses = [resolveMediaUrl(attachmentMediaUrl(file)), apiFilePreviewUrl(file, 'large')].filter(Boolean)
  const [failures, setFailures] = useState(0)
  const [isLoaded, setIsLoaded] = useState(false)
  const address = addresses[failures]
  const small = apiFilePreviewUrl(file)
  if (!address) return fallback
  return (
    <>
      {!isLoaded && small && <img src={small} alt="" className="attachment-picture-first" />}
      <img
        key={address}
        src={address}
        alt={attachmentFileName(file)}
        draggable={false}
        data-media-state={isLoaded ? 'ready' : 'loading'}
        onLoad={() => setIsLoaded(true)}
        onError={() => setFailures(failures + 1)}
      />
    </>
  )
}
