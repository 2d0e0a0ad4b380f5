import { type ReactNode, useEffect, useRef, useState } from 'react'
import { attachmentFileName, attachmentMediaUrl, type FileFacts } from '#client/core/files/attachments.ts'
import { resolveMediaUrl } from '#client/core/files/fileAddresses.ts'
import { cachedMediaTicketUrl, forgetMediaTicketUrl, resolveMediaTicketUrl } from '#client/core/files/mediaTickets.ts'
import { apiFilePreviewUrl } from '#client/files/shared/storedFiles.ts'

interface AttachmentMediaProps {
  file: FileFacts
  kind: 'image' | 'video' | 'audio'
  /** Shows if the browser cannot show the file. */
  fallback: ReactNode
  className?: string
}

/** A picture, a film or a sound, as large as it is. */
export const AttachmentMedia = ({ kind, ...props }: AttachmentMediaProps) =>
  kind === 'image' ? <Picture {...props} /> : <Player kind={kind} {...props} />

function Picture({ file, fallback, className }: Omit<AttachmentMediaProps, 'kind'>) {
  // What browsers do not know, as phones make it, the server can turn into something that they do.
  const addresses = [resolveMediaUrl(attachmentMediaUrl(file)), apiFilePreviewUrl(file, 'large')].filter(Boolean)
  const [failures, setFailures] = useState(0)
  const address = addresses[failures]
  if (!address) return fallback
  return (
    <img
      key={address}
      src={address}
      alt={attachmentFileName(file)}
      draggable={false}
      className={className}
      onError={() => setFailures(failures + 1)}
    />
  )
}

/** Their address opens the file for some minutes only. Who pauses for longer goes on where they were. */
function Player({ file, kind: Element, fallback, className }: AttachmentMediaProps & { kind: 'video' | 'audio' }) {
  const address = attachmentMediaUrl(file)
  const [source, setSource] = useState(() => cachedMediaTicketUrl(address))
  const [attempt, setAttempt] = useState(0)
  const [hasFailed, setHasFailed] = useState(false)
  const player = useRef({ hasPlayed: false, time: 0, isPlaying: false })

  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    resolveMediaTicketUrl(address, signal).then(setSource, () => signal.aborted || setHasFailed(true))
    return () => controller.abort()
  }, [address, attempt])

  if (hasFailed) return fallback
  return (
    <Element
      src={source || undefined}
      controls
      playsInline
      preload="metadata"
      aria-label={attachmentFileName(file)}
      className={className}
      onCanPlay={() => (player.current.hasPlayed = true)}
      onLoadedMetadata={({ currentTarget }) => {
        const { time, isPlaying } = player.current
        if (time) currentTarget.currentTime = time
        if (isPlaying) void currentTarget.play().catch(() => {})
      }}
      onError={({ currentTarget }) => {
        if (!player.current.hasPlayed) return setHasFailed(true)
        player.current = { hasPlayed: false, time: currentTarget.currentTime, isPlaying: !currentTarget.paused }
        forgetMediaTicketUrl(address)
        setAttempt(attempt + 1)
      }}
    />
  )
}
