import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

export interface CountRow {
  key: string
  name: string
  value: number
  to: string
  mark?: ReactNode
  isLate?: boolean
}

/** Words with their numbers, one below the other. */
export const CountList = ({ rows }: { rows: readonly CountRow[] }) => (
  <ul className="dash-counts">
    {rows.map(({ key, name, value, to, mark, isLate }) => (
      <li key={key}>
        <Link to={to} data-late={!!isLate && value > 0}>
          {mark}
          <bdi>{name}</bdi>
          <b>
            <BadgeNumber>{value}</BadgeNumber>
          </b>
        </Link>
      </li>
    ))}
  </ul>
)
