import type { ReactNode } from 'react'
import { useText } from '#client/chat/copy.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface AsideHeadProps {
  title: string
  /** Says in smaller letters where it belongs. */
  standing?: string
  close: () => void
  /** Of its button, where "Close" says too little. */
  closeLabel?: string
  /** Whoever opens it by keyboard goes on there, if it holds nothing to type in. */
  isFocused?: boolean
  /** More buttons. */
  children?: ReactNode
}

/** The upper edge of what opens beside a conversation. */
export function AsideHead({ title, standing, close, closeLabel, isFocused, children }: AsideHeadProps) {
  const t = useText()
  return (
    <header className="chat-head">
      <div className="chat-identity">
        <h2>{title}</h2>
        {standing && <p className="chat-standing">{standing}</p>}
      </div>
      {children}
      <RiridaIconButton
        label={closeLabel ?? t('Close')}
        autoFocus={isFocused} // oxlint-disable-line jsx-a11y/no-autofocus
        onClick={close}
      >
        <CloseGlyph />
      </RiridaIconButton>
    </header>
  )
}
