import './Stream.css'
import { Children, type CSSProperties, type ReactNode } from 'react'
import { useText } from '#client/chat/copy.ts'
import { UserMention } from '#client/chat/shared/message/UserMention.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface SaidProps {
  isOwn: boolean
  name: string
  /** Whose profile opens at their name and face. */
  email?: string
  workspaceId?: string | null
  avatarUrl?: string | null
  time?: ReactNode
  /** Stands below one's own messages. */
  end?: ReactNode
  /** It only goes on with what stands above. */
  isContinued?: boolean
  children: ReactNode
}

/** What somebody has written without a break. Others stand at the side where lines begin, with their face. */
export function Said({ isOwn, name, email, workspaceId, avatarUrl, time, end, isContinued, children }: SaidProps) {
  const t = useText()
  const shownName = <bdi>{name}</bdi>
  return (
    <article
      className="chat-said"
      data-own={isOwn || undefined}
      data-continued={isContinued || undefined}
      style={{ '--messages': Children.count(children) } as CSSProperties}
      aria-label={isOwn ? t('You') : name}
    >
      {!isOwn && !isContinued && (
        <>
          <Face name={name} src={avatarUrl} size={28} />
          <div className="chat-said-by">
            {email ? (
              <UserMention email={email} label={name} workspaceId={workspaceId}>
                {shownName}
              </UserMention>
            ) : (
              shownName
            )}
            <span className="chat-time">{time}</span>
          </div>
        </>
      )}
      {children}
      {end && <div className="chat-said-end">{end}</div>}
    </article>
  )
}
