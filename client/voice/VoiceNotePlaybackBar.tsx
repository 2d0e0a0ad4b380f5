/*
 * Draws the bar that controls the sound being played. It keeps no state of its own: `usePlaying`
 * brings the current sound, the buttons and the slider call `soundPlayer`, and the bar draws
 * whatever the hook brings next. Once there is no sound, it asks its parent through `onClose` to
 * take it away.
 */
import '#client/voice/VoiceNotePlaybackBar.css'
import '#client/files/shared/player/Player.css'
import { useEffect } from 'react'
import { createPortal } from 'react-dom'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaFastForward } from '#client/ui/icons/RiridaFastForward.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaRewind } from '#client/ui/icons/RiridaRewind.ts'
import { RiridaVolume } from '#client/ui/icons/RiridaVolume.ts'
import { RiridaVolumeOff } from '#client/ui/icons/RiridaVolumeOff.ts'
import { Range } from '#client/ui/kit/Range.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/voice/copy.ts'
import { soundPlayer, usePlaying } from '#client/voice/soundPlayer.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/**
 * The labels of both skip buttons spell out the 10 seconds, so a change here needs new labels too.
 */
const SKIP_SECONDS = 10
/**
 * Goes round: 1, 1.5, 2 and back to 1. Comparing by size also gives a rate in between a next step:
 * 1.25 leads to 1.5, and 1.75 to 2.
 */
const nextRate = (rate: number) => (rate < 1.5 ? 1.5 : rate < 2 ? 2 : 1)

/** What plays, above every page. */
export default function VoiceNotePlaybackBar({ onClose }: { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const playing = usePlaying()
  const isOver = !playing
  // Telling the parent has to wait for an effect, as rendering must not change another component's
  // state. A new `onClose` while nothing plays runs this again, so it has to bear repeated calls.
  useEffect(() => {
    if (isOver) onClose()
  }, [isOver, onClose])
  // The element around the page, so that the bar lies beside the page and not inside it. Looked up
  // at each render.
  const frame = document.getElementById('page')?.parentElement
  // Has to stay below the hooks, which must run in every render. An unplayable sound hides the bar
  // without calling `onClose`, because `playing` is still set.
  if (!playing || playing.state === 'unplayable' || !frame) return null

  const { title, subtitle, state, time, duration, rate, isMuted } = playing
  const isPlaying = state === 'playing'
  // Shown as text and also given to the slider, so that a screen reader says times instead of bare
  // seconds.
  const said = `${formatPlayTime(time, language)} / ${formatPlayTime(duration, language)}`
  return createPortal(
    <section className="voice-note-playback-bar" dir="ltr" data-state={state} aria-label={t('Voice message player')}>
      <RiridaIconButton label={t('Back 10 seconds')} onClick={() => soundPlayer.seek(time - SKIP_SECONDS)}>
        <RiridaRewind size={16} />
      </RiridaIconButton>
      <RiridaIconButton label={isPlaying ? t('Pause') : t('Play')} onClick={() => soundPlayer.toggle(playing)}>
        {isPlaying ? <RiridaPause size={18} /> : <RiridaPlay size={18} />}
      </RiridaIconButton>
      <RiridaIconButton label={t('Forward 10 seconds')} onClick={() => soundPlayer.seek(time + SKIP_SECONDS)}>
        <RiridaFastForward size={16} />
      </RiridaIconButton>
      <span className="voice-note-playback-names">
        <bdi>{title}</bdi>
        <bdi>{subtitle || t('Voice message')}</bdi>
      </span>
      <Range
        aria-label={t('Voice message playback position')}
        aria-valuetext={said}
        max={duration}
        step="any"
        value={time}
        disabled={!duration}
        onChange={seconds => soundPlayer.seek(seconds)}
      />
      <time>{said}</time>
      <RiridaIconButton
        label={t('Playback speed')}
        className="player-rate"
        onClick={() => soundPlayer.setRate(nextRate(rate))}
      >
        {formatNumber(rate, language, { minimumFractionDigits: 1 })}×
      </RiridaIconButton>
      <RiridaIconButton
        label={isMuted ? t('Unmute') : t('Mute')}
        className="player-mute"
        onClick={() => soundPlayer.setMuted(!isMuted)}
      >
        {isMuted ? <RiridaVolumeOff size={16} /> : <RiridaVolume size={16} />}
      </RiridaIconButton>
      <RiridaIconButton label={t('Close player')} onClick={() => soundPlayer.close()}>
        <RiridaClose size={16} />
      </RiridaIconButton>
    </section>,
    frame,
  )
}
