/*
 * Draws rows of words and numbers, each a link or a button, as Door decides by the type of its
 * address.
 */
import type { ReactNode } from 'react'
import { Door } from '#client/dashboards/work/widgets/Door.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'

export interface CountRow {
  key: string
  name: string
  /** Undefined as long as nobody knows. */
  value: number | undefined
  to: string | (() => void)
  mark?: ReactNode
  /**
   * Takes effect only with a number above zero: 0 late tasks are not marked, nor is a value still
   * unknown, which shows as a dash.
   */
  isLate?: boolean
}

/** Words with their numbers, one below the other. */
export const CountList = ({ rows }: { rows: readonly CountRow[] }) => (
  <ul className="dash-counts">
    {rows.map(({ key, name, value, to, mark, isLate }) => (
      <li key={key}>
        <Door to={to} data-late={!!isLate && !!value}>
          {mark}
          <bdi>{name}</bdi>
          <b>{value === undefined ? '–' : <BadgeNumber>{value}</BadgeNumber>}</b>
        </Door>
      </li>
    ))}
  </ul>
)
