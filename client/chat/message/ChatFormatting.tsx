import './ChatFormatting.css'
import { Fragment, type KeyboardEvent, type MouseEvent, type ReactNode, useState } from 'react'
import { useText } from '#client/chat/shared/message/copy.ts'
import { parseChatFormatting } from '#common/chat/chatFormatting.ts'

interface ChatFormattingProps {
  text: string
  /** Draws what is no code: it may hold mentions and links. */
  children: (text: string) => ReactNode
}

/** A text with its marks drawn, such as **bold**. */
export function ChatFormatting({ text, children: draw }: ChatFormattingProps) {
  const parts = parseChatFormatting(text)
  if (parts.every(({ kind }) => kind === 'text')) return draw(text)
  return parts.map(({ kind, value }, at) => {
    if (kind === 'bold') return <strong key={at}>{draw(value)}</strong>
    if (kind === 'italic') return <em key={at}>{draw(value)}</em>
    if (kind === 'strike') return <s key={at}>{draw(value)}</s>
    if (kind === 'spoiler') return <ChatSpoiler key={at}>{draw(value)}</ChatSpoiler>
    if (kind === 'text') return <Fragment key={at}>{draw(value)}</Fragment>
    return (
      <code key={at} dir="ltr" className={kind === 'pre' ? 'chat-text-pre' : 'chat-text-code'}>
        {value}
      </code>
    )
  })
}

/** Words that somebody does not want to give away: they show to whoever asks for them. */
function ChatSpoiler({ children }: { children: ReactNode }) {
  const t = useText()
  const [isRevealed, setIsRevealed] = useState(false)
  if (isRevealed) return <span data-revealed="true">{children}</span>
  // A link within is not followed before anybody can see it.
  function reveal(event: MouseEvent | KeyboardEvent) {
    event.preventDefault()
    event.stopPropagation()
    setIsRevealed(true)
  }
  return (
    <span
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a button would not break into lines
      role="button"
      tabIndex={0}
      className="chat-spoiler"
      data-revealed="false"
      aria-label={t('Reveal spoiler')}
      onClickCapture={reveal}
      onKeyDownCapture={event => ['Enter', ' '].includes(event.key) && reveal(event)}
    >
      <span aria-hidden inert>
        {children}
      </span>
    </span>
  )
}
