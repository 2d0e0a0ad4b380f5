import { type CSSProperties, useState } from 'react'
import { useText } from '#client/calls/copy.ts'
import { MediaPicture } from '#client/calls/shared/MediaTrack.tsx'
import { RiridaHand } from '#client/ui/icons/RiridaHand.ts'
import { RiridaMicOff } from '#client/ui/icons/RiridaMicOff.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

export interface TilePerson {
  id: string
  name: string
  avatarUrl?: string | null
  camera: MediaStreamTrack | null
  micEnabled: boolean
  handRaised: boolean
  isOwn?: boolean
  /** It rings at them, or they are on their way into the call. */
  isAwaited?: boolean
  /** Why they are neither seen nor heard. */
  note?: string
}

interface ParticipantTileProps {
  person: TilePerson
  isSpeaking?: boolean
  reactions?: readonly { id: number; reaction: string }[]
  style?: CSSProperties
}

/** Somebody in a call: their camera, or their face. */
export function ParticipantTile({ person, isSpeaking, reactions = [], style }: ParticipantTileProps) {
  const t = useText()
  const { name, avatarUrl, camera, micEnabled, handRaised, isOwn, note } = person
  const [shape, setShape] = useState<number>()
  return (
    <li
      className="call-tile"
      style={{ ...style, '--shape': shape } as CSSProperties}
      data-own={isOwn}
      data-speaking={isSpeaking}
      aria-label={name}
    >
      {camera ? (
        <MediaPicture track={camera} isMirrored={isOwn} onShape={setShape} />
      ) : (
        <Face name={name} src={avatarUrl} size={72} />
      )}
      <span className="call-name">
        {!micEnabled && <RiridaMicOff size={14} />}
        <bdi className="truncate">{isOwn ? t('You') : name}</bdi>
        {handRaised && <RiridaHand size={14} />}
        <span className="sr-only">
          {!micEnabled && t('Microphone is off')} {handRaised && t('Hand is raised')}
        </span>
      </span>
      {note && <output className="call-note">{note}</output>}
      {reactions.length > 0 && (
        <output className="call-reactions">
          {reactions.slice(-3).map(({ id, reaction }) => (
            <span key={id}>{reaction}</span>
          ))}
        </output>
      )}
    </li>
  )
}
