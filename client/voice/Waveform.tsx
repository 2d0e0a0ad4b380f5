import '#client/voice/Waveform.css'
import type { KeyboardEvent } from 'react'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'

interface WaveformProps {
  /** One bar for each, from 0 to 1. */
  levels: readonly number[]
  /** The part that has been played, from 0 to 1. */
  progress?: number
}

/** How loud somebody speaks, from the beginning on the left, also where people read from the right. */
export function Waveform({ levels, progress = 0 }: WaveformProps) {
  const { length: count } = levels
  const played = levels.filter((_, at) => (at + 0.5) / count <= progress).length
  const draw = (from: number, to: number) =>
    levels
      .slice(from, to)
      .map((level, at) => `M${from + at + 0.5} ${50 - level * 44}v${level * 88}`)
      .join('')
  return (
    <svg viewBox={`0 0 ${count} 100`} preserveAspectRatio="none" className="waveform" aria-hidden>
      <path d={draw(played, count)} />
      <path d={draw(0, played)} data-played />
    </svg>
  )
}

const STEP_SECONDS = 5

interface SeekableWaveformProps extends Pick<WaveformProps, 'levels'> {
  label: string
  time: number
  duration: number
  onSeek: (seconds: number) => void
  /** Space and Enter on it begin and pause. */
  onToggle: () => void
}

/** The same, to go back and forth in it. */
export function SeekableWaveform(props: SeekableWaveformProps) {
  const { levels, label, time, duration, onSeek, onToggle } = props
  const { language } = useLanguage()

  function answerKey(event: KeyboardEvent) {
    const seconds = { ArrowLeft: time - STEP_SECONDS, ArrowRight: time + STEP_SECONDS, Home: 0, End: duration }[
      event.key
    ]
    const toggles = event.key === ' ' || event.key === 'Enter'
    if (event.ctrlKey || event.altKey || event.metaKey || (seconds === undefined && !toggles)) return
    event.preventDefault()
    if (toggles) onToggle()
    else if (duration > 0) onSeek(Math.min(duration, Math.max(0, seconds!)))
  }
  return (
    <span className="waveform-line" dir="ltr">
      <Waveform levels={levels} progress={duration > 0 ? time / duration : 0} />
      <input
        type="range"
        aria-label={label}
        aria-valuetext={`${formatPlayTime(time, language)} / ${formatPlayTime(duration, language)}`}
        min={0}
        max={duration || 1}
        step="any"
        value={Math.min(time, duration)}
        onChange={({ target }) => duration > 0 && onSeek(target.valueAsNumber)}
        onKeyDown={answerKey}
      />
    </span>
  )
}
