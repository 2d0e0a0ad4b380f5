import './MoreRow.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'

interface MoreRowProps {
  to: string
  icon: ReactNode
  title: string
  detail?: string
  /** Stands at its end: when it was, or how much is new. */
  end?: ReactNode
  isUnread?: boolean
}

/** One line of a list that leads somewhere. */
export const MoreRow = ({ to, icon, title, detail, end, isUnread }: MoreRowProps) => (
  <li>
    <Link to={to} className="more-row" data-unread={isUnread || undefined}>
      <span className="more-row-icon">{icon}</span>
      <bdi className="more-row-title">{title}</bdi>
      {end && <span className="more-row-end">{end}</span>}
      {detail && <bdi className="more-row-detail">{detail}</bdi>}
    </Link>
  </li>
)
