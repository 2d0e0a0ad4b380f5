import '#client/voice/VoiceNotePlayer.css'
import { type ReactNode, useMemo, useState } from 'react'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TransferRing } from '#client/files/shared/message/TransferRing.tsx'
import { useFileActivity } from '#client/files/shared/saved/fileActivity.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/voice/copy.ts'
import { type Sound, soundPlayer, usePlaying } from '#client/voice/soundPlayer.ts'
import { placeholderWaveform, storedWaveform } from '#client/voice/waveform.ts'
import { SeekableWaveform } from '#client/voice/Waveform.tsx'

interface VoiceNotePlayerProps {
  sound: Sound
  fallback: ReactNode
  /** What can be done with it while it does not play. */
  children?: ReactNode
}

/** A sound where it was sent. It plays on when this is gone. */
export function VoiceNotePlayer({ sound, fallback, children }: VoiceNotePlayerProps) {
  const t = useText()
  const { language } = useLanguage()
  const { file, address, isVoiceNote, title, subtitle } = sound
  const playing = usePlaying(address)
  const state = playing?.state ?? 'idle'
  const { phase } = useFileActivity(file)
  const [isUnplayable, setIsUnplayable] = useState(false)
  if (state === 'unplayable' && !isUnplayable) setIsUnplayable(true)
  const drawn = useMemo(() => {
    const stored = storedWaveform(file)
    return stored.length ? stored : placeholderWaveform(address)
  }, [file, address])
  if (isUnplayable) return fallback

  const duration = playing?.duration || sound.duration
  const label = {
    idle: isVoiceNote ? t('Play') : t('Play music'),
    paused: isVoiceNote ? t('Play') : t('Play music'),
    playing: isVoiceNote ? t('Pause') : t('Pause music'),
    loading: isVoiceNote ? t('Cancel') : t('Cancel music download'),
    failed: isVoiceNote ? t('Try again') : t('Retry music'),
    unplayable: '',
  }[state]
  const Icon = { playing: RiridaPause, loading: RiridaStop, failed: RiridaRefresh }[state as 'playing'] ?? RiridaPlay
  const toggle = () => soundPlayer.toggle(sound)
  return (
    <div className="voice-note-player" data-state={state}>
      <RiridaIconButton
        label={label}
        aria-label={`${label} ${title}`}
        className="voice-note-play"
        disabled={phase === 'download'}
        onClick={toggle}
      >
        {state === 'loading' && <TransferRing share={playing!.progress} />}
        <Icon size={state === 'loading' ? 12 : 18} />
      </RiridaIconButton>
      {!isVoiceNote && (
        <span className="music-names">
          <bdi title={title}>{title}</bdi>
          <bdi title={subtitle}>{subtitle}</bdi>
        </span>
      )}
      <SeekableWaveform
        levels={playing?.waveform?.length ? playing.waveform : drawn}
        label={t('Position in {0}', title)}
        time={playing?.time ?? 0}
        duration={duration}
        onSeek={seconds => (playing ? soundPlayer.seek(seconds) : soundPlayer.toggle(sound, seconds))}
        onToggle={toggle}
      />
      <time>{duration > 0 && formatPlayTime(playing?.time || duration, language)}</time>
      {phase !== 'playback' && children}
    </div>
  )
}
