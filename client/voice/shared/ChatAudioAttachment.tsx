import { type ReactNode, useRef, useState } from 'react'
import { attachmentFileName, attachmentMediaUrl, fileText } from '#client/core/files/attachments.ts'
import { normalizeMediaUrl } from '#client/core/files/fileAddresses.ts'
import { TransferButton } from '#client/files/shared/message/TransferButton.tsx'
import { useAttachmentTransfer } from '#client/files/shared/message/useAttachmentTransfer.ts'
import { splitTrackName } from '#client/files/shared/player/splitTrackName.ts'
import { useText } from '#client/voice/copy.ts'
import { soundDuration } from '#client/voice/soundDuration.ts'
import { useMusicTags } from '#client/voice/tags/useMusicTags.ts'
import { VoiceNotePlayer } from '#client/voice/VoiceNotePlayer.tsx'
import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'

interface ChatAudioAttachmentProps {
  file: object
  /** The name of whoever has sent it. */
  from?: string
  /** Shows it over the page. */
  onOpen?: () => void
  /** Shows instead of a sound that the browser does not know. */
  fallback: ReactNode
}

/** What somebody has said, or a piece of music with its title and cover. */
export default function ChatAudioAttachment({ file, from, onOpen, fallback }: ChatAudioAttachmentProps) {
  return isVoiceNoteAttachment(file) ? (
    <VoiceNote file={file} from={from} fallback={fallback} />
  ) : (
    <Music file={file} onOpen={onOpen} fallback={fallback} />
  )
}

const soundOf = (file: object) => ({
  file,
  address: attachmentMediaUrl(file),
  name: attachmentFileName(file),
  duration: soundDuration(file),
})

function VoiceNote({ file, from, fallback }: ChatAudioAttachmentProps) {
  const t = useText()
  const sound = { ...soundOf(file), isVoiceNote: true, title: from || t('Voice message') }
  return <VoiceNotePlayer sound={sound} fallback={fallback} />
}

const hasTags = /\.(mp3|m4a|flac)$/i

function Music({ file, onOpen, fallback }: ChatAudioAttachmentProps) {
  const t = useText()
  const place = useRef<HTMLDivElement>(null)
  const transfer = useAttachmentTransfer(file)
  const [hasNoCover, setHasNoCover] = useState(false)
  const sound = soundOf(file)
  const known = normalizeMediaUrl(fileText(file, 'artwork_url', 'cover_url'))
  const tags = useMusicTags(place, sound.address, !known && hasTags.test(sound.name))
  const track = splitTrackName(sound.name)
  const title = fileText(file, 'title') || tags?.title || track.title
  const subtitle = fileText(file, 'artist') || tags?.artist || track.artist || sound.name
  const cover = known || tags?.artwork
  return (
    <div ref={place} className="music">
      {cover && !hasNoCover && (
        <button
          type="button"
          className="music-cover"
          aria-label={t('Open {0}', title)}
          disabled={!onOpen}
          onClick={onOpen}
        >
          <img src={cover} alt="" onError={() => setHasNoCover(true)} />
        </button>
      )}
      <VoiceNotePlayer sound={{ ...sound, isVoiceNote: false, title, subtitle }} fallback={fallback}>
        <TransferButton transfer={transfer} fileName={sound.name} />
      </VoiceNotePlayer>
    </div>
  )
}
