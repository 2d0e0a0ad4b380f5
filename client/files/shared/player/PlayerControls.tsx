import './Player.css'
import type { ReactNode } from 'react'
import { formatPlayTime } from '#client/core/text/formatPlayTime.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/files/shared/lateCopy.ts'
import type { Playback } from '#client/files/shared/player/usePlayback.ts'
import { RiridaPause } from '#client/ui/icons/RiridaPause.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Range } from '#client/ui/kit/Range.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

const rates = [0.5, 0.75, 1, 1.25, 1.5, 1.75, 2]

interface PlayerControlsProps {
  playback: Playback
  /** The name of the line along which people go back and forth. */
  progressLabel: string
  children?: ReactNode
}

/** Playing, going back and forth, and how fast. */
export function PlayerControls({ playback, progressLabel, children }: PlayerControlsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { isPlaying, time, duration, rate, toggle, change } = playback
  const said = `${formatPlayTime(time, language)} / ${formatPlayTime(duration, language)}`
  const nameOf = (rate: number) => `${formatNumber(rate, language)}×`
  return (
    <div className="player-controls">
      <RiridaIconButton label={isPlaying ? t('Pause') : t('Play')} onClick={toggle}>
        {isPlaying ? <RiridaPause size={16} /> : <RiridaPlay size={16} />}
      </RiridaIconButton>
      <Range
        aria-label={progressLabel}
        aria-valuetext={said}
        max={duration}
        step="any"
        value={time}
        disabled={!duration}
        onChange={currentTime => change({ currentTime })}
      />
      <time>{said}</time>
      <DropdownMenu>
        <DropdownMenuTrigger>
          <RiridaIconButton
            label={t('Playback speed')}
            aria-label={`${t('Playback speed')} ${nameOf(rate)}`}
            className="player-rate"
          >
            {nameOf(rate)}
          </RiridaIconButton>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuRadioGroup value={String(rate)} onValueChange={value => change({ playbackRate: Number(value) })}>
            {rates.map(rate => (
              <DropdownMenuRadioItem key={rate} value={String(rate)}>
                {nameOf(rate)}
              </DropdownMenuRadioItem>
            ))}
          </DropdownMenuRadioGroup>
        </DropdownMenuContent>
      </DropdownMenu>
      {children}
    </div>
  )
}
