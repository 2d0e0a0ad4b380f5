import type { ReactNode } from 'react'
import { Door } from '#client/dashboards/work/widgets/Door.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

interface FigureLinkProps {
  to: string | (() => void)
  label: string
  value: number
  mark?: ReactNode
  isLate?: boolean
}

/** A large number under its word. It leads to what it counts. */
export const FigureLink = ({ to, label, value, mark, isLate }: FigureLinkProps) => (
  <Door to={to} className="dash-figure" data-late={!!isLate && value > 0}>
    <span>
      {mark}
      <bdi>{label}</bdi>
    </span>
    <b>
      <BadgeNumber>{value}</BadgeNumber>
    </b>
  </Door>
)
