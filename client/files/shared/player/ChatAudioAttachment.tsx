import { type ReactNode, useRef, useState } from 'react'
import { attachmentFileName, fileText, normalizeAttachment } from '#client/core/files/attachments.ts'
import { useText } from '#client/files/shared/copy.ts'
import type { ShownFile } from '#client/files/shared/FileTiles.tsx'
import { TransferButton } from '#client/files/shared/message/TransferButton.tsx'
import { useAttachmentTransfer } from '#client/files/shared/message/useAttachmentTransfer.ts'
import { AttachmentMedia } from '#client/files/shared/player/AttachmentMedia.tsx'
import { PlayerControls } from '#client/files/shared/player/PlayerControls.tsx'
import { splitTrackName } from '#client/files/shared/player/splitTrackName.ts'
import { usePlayback } from '#client/files/shared/player/usePlayback.ts'
import { useNearness } from '#client/files/shared/useNearness.ts'

interface ChatAudioAttachmentProps {
  file: ShownFile
  /** Shows instead of a sound that the browser does not know. */
  fallback: ReactNode
}

/** A piece of music or another sound, with its title. */
export function ChatAudioAttachment({ file, fallback }: ChatAudioAttachmentProps) {
  const t = useText()
  const name = attachmentFileName(file)
  const place = useRef<HTMLDivElement>(null)
  const isNear = useNearness(place)
  const playback = usePlayback(normalizeAttachment(file).duration_seconds)
  const transfer = useAttachmentTransfer(file)
  const [isUnavailable, setIsUnavailable] = useState(false)
  const track = splitTrackName(name)
  if (isUnavailable) return fallback
  return (
    <div ref={place} className="audio-row">
      <AttachmentMedia
        file={file}
        kind="audio"
        ref={playback.ref}
        isNear={isNear}
        onUnavailable={() => setIsUnavailable(true)}
      />
      <bdi className="audio-row-title" title={name}>
        {fileText(file, 'title') || track.title}
      </bdi>
      <bdi className="audio-row-artist">{fileText(file, 'artist') || track.artist || name}</bdi>
      <PlayerControls playback={playback} progressLabel={t('Audio progress')}>
        <TransferButton transfer={transfer} fileName={name} />
      </PlayerControls>
    </div>
  )
}
