import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { ConversationIcon } from '#client/chat/shared/ConversationIcon.tsx'
import type { Conversation } from '#common/chat/functions.ts'

interface HomeRowProps {
  to: string
  icon: ReactNode
  title: string
  detail?: string
  /** Who has said it. */
  author?: string
  /** When something last happened there. */
  moment?: string
  badge?: ReactNode
  isUnread?: boolean
}

/** A place to go on: what it is, what was last, and what is new. */
export const HomeRow = ({ to, icon, title, detail, author, moment, badge, isUnread }: HomeRowProps) => (
  <Link to={to} className="home-row" data-unread={isUnread}>
    {icon}
    <span dir="auto" className="home-row-title">
      {title}
    </span>
    {moment && <time>{moment}</time>}
    {detail && (
      <small>
        {author && <span>{`${author}:`}</span>}
        <span dir="auto">{detail}</span>
      </small>
    )}
    {badge && <span className="home-row-badge">{badge}</span>}
  </Link>
)

/** The ground of an icon that is no face. */
export const HomeGlyph = ({ children }: { children: ReactNode }) => <span className="home-glyph">{children}</span>

/** A face, or the mark of a channel. */
export const HomeConversationIcon = ({ channel, presence }: { channel: Conversation; presence?: string }) =>
  channel.saved_messages ? (
    <HomeGlyph>
      <ConversationIcon channel={channel} size={16} />
    </HomeGlyph>
  ) : (
    <ConversationIcon channel={channel} size={32} presence={presence} />
  )
