import type { ReactNode } from 'react'
import { Door } from '#client/dashboards/work/widgets/Door.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

interface FigureLinkProps {
  to: string | (() => void)
  label: string
  /** Undefined as long as nobody knows. */
  value: number | undefined
  mark?: ReactNode
  isLate?: boolean
}

/** A large number under its word. It leads to what it counts. */
export const FigureLink = ({ to, label, value, mark, isLate }: FigureLinkProps) => (
  <Door to={to} className="dash-figure" data-late={!!isLate && !!value}>
    <span>
      {mark}
      <bdi>{label}</bdi>
    </span>
    <b>{value === undefined ? '–' : <BadgeNumber>{value}</BadgeNumber>}</b>
  </Door>
)
