import './Composer.css'
import { type KeyboardEvent, type SyntheticEvent, useEffect, useRef, useState } from 'react'
import { conversationScope, say } from '#client/chat/conversation/outgoing.ts'
import { useText } from '#client/chat/copy.ts'
import { readDraft, removeDraft, writeDraft } from '#client/core/device/drafts.ts'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface ComposerProps {
  channelId: string
  parentMessageId?: string
  placeholder: string
}

/** Where people write. What they have begun is there when they come back. */
export function Composer({ channelId, parentMessageId, placeholder }: ComposerProps) {
  const t = useText()
  const scope = conversationScope(channelId, parentMessageId)
  const [text, setText] = useState(() => readDraft(scope))
  const entry = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    // On a phone the keyboard would cover what there is to read.
    if (window.matchMedia('(pointer: fine)').matches) entry.current?.focus({ preventScroll: true })
  }, [])
  const isReady = !!text.trim()

  function write(next: string) {
    setText(next)
    writeDraft(scope, next)
  }

  function submit(event: SyntheticEvent) {
    event.preventDefault()
    if (!isReady) return
    say({ channelId, parentMessageId, bodyRich: text.trim() })
    setText('')
    removeDraft(scope)
    entry.current?.focus()
  }

  function answerKey(event: KeyboardEvent) {
    // On a phone the key makes a new line, since the keyboard has no other for it.
    const isTouch = window.matchMedia('(pointer: coarse)').matches
    if (event.key === 'Enter' && !event.shiftKey && !event.nativeEvent.isComposing && !isTouch) submit(event)
  }

  return (
    <form className="chat-composer" onSubmit={submit}>
      <textarea
        ref={entry}
        rows={1}
        dir={text ? 'auto' : undefined}
        className="chat-entry"
        aria-label={placeholder}
        placeholder={placeholder}
        value={text}
        onChange={({ target }) => write(target.value)}
        onKeyDown={answerKey}
      />
      <RiridaIconButton
        label={t('Send')}
        type="submit"
        disabled={!isReady}
        className="chat-send"
        onPointerDown={event => event.preventDefault()} // the keyboard of a phone stays open
      >
        <RiridaSend size={18} className="rtl:-scale-x-100" />
      </RiridaIconButton>
    </form>
  )
}
