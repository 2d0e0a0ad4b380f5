import type { ReactNode } from 'react'
import { Link } from 'react-router'

interface HomeRowProps {
  to: string
  icon: ReactNode
  title: string
  detail?: string
  /** When something last happened there. */
  moment?: string
  badge?: ReactNode
  isUnread?: boolean
}

/** A place to go on: what it is, what was last, and what is new. */
export const HomeRow = ({ to, icon, title, detail, moment, badge, isUnread }: HomeRowProps) => (
  <Link to={to} className="home-row" data-unread={isUnread}>
    {icon}
    <span className="home-row-title">
      <bdi>{title}</bdi>
    </span>
    {moment && <time>{moment}</time>}
    {detail && (
      <small>
        <bdi>{detail}</bdi>
      </small>
    )}
    {badge}
  </Link>
)

/** The ground of an icon that is no face. */
export const HomeGlyph = ({ children }: { children: ReactNode }) => <span className="home-glyph">{children}</span>
