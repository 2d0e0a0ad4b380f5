import './Stream.css'
import { Children, type CSSProperties, type ReactNode } from 'react'
import { useText } from '#client/chat/copy.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'

interface SaidProps {
  isOwn: boolean
  name: string
  avatarUrl?: string | null
  time?: ReactNode
  /** Stands below one's own messages. */
  end?: ReactNode
  /** It only goes on with what stands above. */
  isContinued?: boolean
  children: ReactNode
}

/** What somebody has written without a break. Others stand at the side where lines begin, with their face. */
export function Said({ isOwn, name, avatarUrl, time, end, isContinued, children }: SaidProps) {
  const t = useText()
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
            <bdi>{name}</bdi>
            <span className="chat-time">{time}</span>
          </div>
        </>
      )}
      {children}
      {end && <div className="chat-said-end">{end}</div>}
    </article>
  )
}
