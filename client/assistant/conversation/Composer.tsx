/*
 * Holds the text being written, saves it as a draft with each change and hands it to the
 * conversation when sent. The button and the Enter key both end in send.
 */
import { type KeyboardEvent, type SubmitEvent, useEffect, useRef, useState } from 'react'
import { draftOf } from '#client/assistant/conversation/asking.ts'
import { useText } from '#client/assistant/conversation/copy.ts'
import type { OrlekConversation } from '#client/assistant/shared/OrlekConversation.ts'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

interface ComposerProps {
  conversation: OrlekConversation
  /** Words that are ready to send. */
  prompt: string
}

/** Where people write to the assistant. What they have not sent is there the next time. */
export function Composer({ conversation, prompt }: ComposerProps) {
  const t = useText()
  // The key depends on the workspace alone, so its conversations share one draft.
  const key = draftOf(conversation.workspaceId)
  // A prepared prompt goes before the saved draft. This is read once, when the component mounts.
  const [text, setText] = useState(() => prompt || readDraft(key))
  const field = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    const { current } = field
    current?.focus()
    // Puts the cursor behind the prefilled text, so that typing continues it.
    current?.setSelectionRange(current.value.length, current.value.length)
  }, [])

  const write = (next: string) => {
    setText(next)
    writeDraft(key, next)
  }
  function send(event: SubmitEvent | KeyboardEvent) {
    event.preventDefault()
    const words = text.trim()
    if (!words) return
    // The field and the draft are emptied before asking, without waiting for the answer; words
    // still holds the text.
    write('')
    void conversation.ask(words)
  }
  return (
    <form className="orlek-composer" onSubmit={send}>
      <Textarea
        ref={field}
        rows={1}
        aria-label={t('Ask Orlek…')}
        placeholder={t('Ask Orlek…')}
        maxLength={20_000}
        value={text}
        onChange={event => write(event.target.value)}
        onKeyDown={event => {
          // Shift and Enter make a new line. While an input method is composing, Enter accepts the
          // suggested characters and must not send.
          if (event.key === 'Enter' && !event.shiftKey && !event.nativeEvent.isComposing) send(event)
        }}
      />
      <Slot name="OrlekVoice" with={conversation} />
      <RiridaIconButton label={t('Send')} type="submit" disabled={!text.trim()}>
        <RiridaSend size={18} />
      </RiridaIconButton>
    </form>
  )
}
