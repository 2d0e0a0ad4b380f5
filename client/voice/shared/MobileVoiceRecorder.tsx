import '#client/voice/shared/MobileVoiceRecorder.css'
import { type Ref, useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { usePlayback } from '#client/files/shared/player/usePlayback.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { RiridaStop } from '#client/ui/icons/RiridaStop.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaVoice } from '#client/ui/icons/RiridaVoice.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/voice/copy.ts'
import type { VoiceNoteRecorder } from '#client/voice/createVoiceNoteRecorder.ts'
import { makeSeekable } from '#client/voice/makeSeekable.ts'
import { countLevelBars, resampleVoiceLevels } from '#client/voice/resampleVoiceLevels.ts'
import { SeekableWaveform, Waveform } from '#client/voice/Waveform.tsx'

interface MobileVoiceRecorderProps {
  recorder: VoiceNoteRecorder
  /** Uploads the recording to where it is to go. */
  upload: (note: File, signal: AbortSignal) => Promise<unknown>
  /** It is there, and is to be sent. */
  onUploaded: () => void
  /** It is over, and the person goes on writing. */
  returnFocus: () => void
}

/** A recording in the place of the composer: while somebody speaks, and until it has been sent. */
export default function MobileVoiceRecorder({ recorder, upload, onUploaded, returnFocus }: MobileVoiceRecorderProps) {
  const t = useText()
  const { language } = useLanguage()
  const recording = useSyncExternalStore(recorder.subscribe, recorder.getSnapshot)
  const { status, hold, elapsedMs, levels, previewUrl, hasFailed } = recording
  const preview = usePlayback(elapsedMs / 1000)
  const [track, count] = useBarCount()
  const main = useRef<HTMLButtonElement>(null)

  // Nobody is recorded by a place that they have left. What they have said waits there.
  useEffect(() => () => recorder.stop(), [recorder])
  useEffect(() => returnFocus, []) // oxlint-disable-line react-hooks/exhaustive-deps -- once it is gone
  useEffect(() => {
    if (!hold) main.current?.focus({ preventScroll: true })
  }, [hold])

  const isReview = status === 'review'
  const isBusy = status === 'starting' || status === 'processing'
  const isPaused = status === 'paused'
  const state = isReview
    ? t('Recording ready to preview and send')
    : isPaused
      ? t('Recording paused')
      : isBusy
        ? t('Processing recording')
        : t('Recording')
  const hint = isPaused ? t('Paused') : hold && (hold === 'locked' ? t('Locked') : t('Slide left to cancel'))
  const shown = resampleVoiceLevels(levels, count)

  return (
    <div className="voice-recorder" data-status={status}>
      <output className="sr-only">{state}</output>
      {hasFailed && (
        <p role="alert" className="voice-recorder-problem">
          {t('Voice upload failed. Your recording is kept; try again.')}
        </p>
      )}
      <RiridaIconButton label={t('Delete recording')} onClick={recorder.cancel}>
        <RiridaTrash size={18} />
      </RiridaIconButton>
      {isReview ? (
        <RiridaIconButton
          label={preview.isPlaying ? t('Pause recording preview') : t('Play recording preview')}
          onClick={preview.toggle}
        >
          {preview.isPlaying ? <RiridaPause size={18} /> : <RiridaPlay size={18} />}
        </RiridaIconButton>
      ) : (
        <RiridaIconButton
          label={isPaused ? t('Resume recording') : t('Pause recording')}
          disabled={isBusy}
          onClick={isPaused ? recorder.resume : recorder.pause}
        >
          {isPaused ? <RiridaVoice size={18} /> : <RiridaPause size={18} />}
        </RiridaIconButton>
      )}
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the person's own words */}
      <audio
        ref={preview.ref as Ref<HTMLAudioElement>}
        src={previewUrl}
        onLoadedMetadata={({ currentTarget }) => void makeSeekable(currentTarget)}
      />
      <div ref={track} className="voice-recorder-levels" dir="ltr">
        {isReview ? (
          <SeekableWaveform
            levels={shown}
            label={t('Recording preview position')}
            time={preview.time}
            duration={preview.duration}
            onSeek={currentTime => preview.change({ currentTime })}
            onToggle={preview.toggle}
          />
        ) : (
          <Waveform levels={shown} progress={1} />
        )}
      </div>
      {hint && <small>{hint}</small>}
      <time>{formatPlayTime((isReview && preview.time) || elapsedMs / 1000, language)}</time>
      {hold && !isReview && !isBusy && (
        <RiridaIconButton
          label={hold === 'locked' ? t('Recording locked') : t('Lock recording')}
          disabled={hold === 'locked'}
          onClick={recorder.lock}
        >
          <RiridaLock size={18} />
        </RiridaIconButton>
      )}
      <RiridaIconButton
        ref={main}
        label={isReview ? t('Send voice note') : t('Stop recording and preview')}
        aria-disabled={isBusy || undefined}
        className="voice-recorder-main"
        onClick={async () => {
          if (isBusy) return
          if (!isReview) return recorder.stop()
          preview.pause()
          if (await recorder.accept(upload)) onUploaded()
        }}
      >
        {isBusy ? (
          <i className="rd-busy" />
        ) : isReview ? (
          <RiridaSend size={18} className="rtl:-scale-x-100" />
        ) : (
          <RiridaStop size={18} />
        )}
      </RiridaIconButton>
    </div>
  )
}

/** As many bars as fit into the line, whatever its width becomes. */
function useBarCount() {
  const track = useRef<HTMLDivElement>(null)
  const [count, setCount] = useState(52)
  useEffect(() => {
    const observer = new ResizeObserver(([entry]) => {
      const { width } = entry!.contentRect
      if (width) setCount(countLevelBars(width))
    })
    observer.observe(track.current!)
    return () => observer.disconnect()
  }, [])
  return [track, count] as const
}
