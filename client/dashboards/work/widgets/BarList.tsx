import type { CSSProperties, ReactNode } from 'react'
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

interface BarPart {
  name: string
  value: number
  color: string
  to: string
}

export interface BarRow {
  key: string
  name: string
  value: number
  to: string
  mark?: ReactNode
  /** What the bar is made of. Without them it is one piece. */
  parts?: readonly BarPart[]
  /** Instead of the value. */
  text?: string
}

interface BarListProps {
  rows: readonly BarRow[]
  /** All bars are as long, and their parts are shares of them. */
  isShare?: boolean
}

const shareOf = (value: number, whole: number) => ({ '--share': `${(value / Math.max(1, whole)) * 100}%` })

/** Names with bars to hold against each other. A part of a bar leads to its own tasks. */
export function BarList({ rows, isShare = false }: BarListProps) {
  const { language } = useLanguage()
  const largest = Math.max(1, ...rows.map(({ value }) => value))
  return (
    <ul className="dash-bars">
      {rows.map(({ key, name, value, to, mark, parts, text }) => (
        <li key={key} data-marked={!!mark}>
          {mark}
          <Link to={to}>
            <bdi>{name}</bdi>
          </Link>
          <span className="dash-track">
            {parts
              ? parts.map(
                  part =>
                    part.value > 0 && (
                      <Link
                        key={part.name}
                        to={part.to}
                        aria-label={`${name} · ${part.name} · ${formatNumber(part.value, language)}`}
                        data-tooltip={`${part.name} · ${formatNumber(part.value, language)}`}
                        style={
                          { ...shareOf(part.value, isShare ? value : largest), '--bar': part.color } as CSSProperties
                        }
                      />
                    ),
                )
              : value > 0 && <i style={shareOf(value, largest) as CSSProperties} />}
          </span>
          <b>{text ?? <BadgeNumber>{value}</BadgeNumber>}</b>
        </li>
      ))}
    </ul>
  )
}
