import './Stat.css'
import type { ReactNode } from 'react'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import type { PageIcon } from '#client/ui/kit/AppPageHeader.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaCard } from '#client/ui/kit/RiridaCard.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'

interface StatProps {
  icon?: PageIcon
  label: ReactNode
  value: ReactNode
  helper?: ReactNode
  tone?: Tone
  className?: string
}

const words = ({ label, value, helper }: StatProps) => (
  <div className="rd-app-stat-copy">
    <span>{label}</span>
    <strong>{value}</strong>
    {helper && <small>{helper}</small>}
  </div>
)

/** A number and what it counts. */
export function AppStat(props: StatProps) {
  const { icon: Icon, tone = 'primary', className } = props
  return (
    <div className={classNames('rd-app-stat', `rd-app-stat--${tone} rd-tone-${tone}`, className)}>
      {Icon && (
        <span className="rd-app-stat-icon">
          <Icon aria-hidden />
        </span>
      )}
      {words(props)}
    </div>
  )
}

/** The same on a card of its own. */
export function MetricCard(props: StatProps) {
  const { icon: Icon = RiridaAi, tone = 'primary', className } = props
  return (
    <RiridaCard className={classNames('rd-metric-card', `rd-tone-${tone}`, className)}>
      <span className="rd-metric-icon">
        <Icon aria-hidden />
      </span>
      {words(props)}
    </RiridaCard>
  )
}
