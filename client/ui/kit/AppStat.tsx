/*
 * Shows a value with its label, plain or on a card; both forms take the same props and share one
 * text part, so a change to that part reaches both.
 */
import './Stat.css'
import type { ReactNode } from 'react'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { IconTile } from '#client/ui/kit/IconTile.tsx'
import { RiridaCard } from '#client/ui/kit/RiridaCard.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'

interface StatProps {
  icon?: PageIcon
  label: ReactNode
  value: ReactNode
  helper?: ReactNode
  /**
   * Becomes part of the class names, and counts as primary when it is left out.
   */
  tone?: Tone
  className?: string
}

/**
 * Called as a function, not used as a component, so it adds no level of its own to the React tree.
 */
const words = ({ label, value, helper }: StatProps) => (
  <div className="rd-app-stat-copy">
    <span>{label}</span>
    <strong>{value}</strong>
    {helper && <small>{helper}</small>}
  </div>
)

/** A number and what it counts. */
export function AppStat(props: StatProps) {
  // Without an icon there is no tile here, whereas MetricCard falls back to `RiridaAi`.
  const { icon: Icon, tone = 'primary', className } = props
  return (
    <div className={classNames('rd-app-stat', `rd-app-stat--${tone} rd-tone-${tone}`, className)}>
      {Icon && <IconTile icon={Icon} className="rd-app-stat-icon" />}
      {words(props)}
    </div>
  )
}

/** The same on a card of its own. */
export function MetricCard(props: StatProps) {
  const { icon = RiridaAi, tone = 'primary', className } = props
  return (
    <RiridaCard className={classNames('rd-metric-card', `rd-tone-${tone}`, className)}>
      <IconTile icon={icon} className="rd-metric-icon" />
      {words(props)}
    </RiridaCard>
  )
}
