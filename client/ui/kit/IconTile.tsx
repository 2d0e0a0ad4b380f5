import './IconTile.css'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import type { Tone } from '#client/ui/theme/tones.ts'

interface IconTileProps {
  icon: PageIcon
  /** Without one it has that of what is around it. */
  tone?: Tone
  className?: string
}

/** The sign of something, on soft ground. */
export const IconTile = ({ icon: Icon, tone, className }: IconTileProps) => (
  <span className={classNames('rd-icon-tile', tone && `rd-tone-${tone}`, className)}>
    <Icon aria-hidden />
  </span>
)
