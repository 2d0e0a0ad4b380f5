import { useEffect, useState } from 'react'
import type { MessageWindow } from '#client/chat/conversation/createMessageWindow.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { selectMessages } from '#client/chat/message/composition.ts'
import { saveMessages } from '#client/chat/message/forwardMessages.ts'
import { messageCopyText, messageStoredText } from '#client/chat/message/messageCopyText.ts'
import { openForwarding } from '#client/chat/message/openForwarding.ts'
import { copyStored } from '#client/chat/shared/composer/copyStored.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaForward } from '#client/ui/icons/RiridaForward.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'
import type { RecordOf } from '#common/core/records.ts'

interface SelectionBarProps {
  scope: string
  view: MessageWindow
  selected: readonly RecordOf<'ChatMessage'>[]
  people: ReturnType<typeof usePeople>
}

/** What can be done with several messages at once, in the place of the composer. */
export default function SelectionBar({ scope, view, selected, people }: SelectionBarProps) {
  const t = useText()
  // The same in every attempt, so that nothing is saved twice.
  const [requestId] = useState(() => newClientRequestId('chat-save'))
  const [isSaving, setIsSaving] = useState(false)
  const { find } = view.getSnapshot()
  const away = selected.flatMap(({ id }) => (find(id) ? [] : id))
  const { records } = useRecords('ChatMessage', away.length ? { query: { id: away }, limit: away.length } : null)
  const messages = selected
    .map(message => find(message.id) ?? records.find(({ id }) => id === message.id) ?? message)
    .filter(({ deleted_at }) => !deleted_at)
    .toSorted((one, other) => one.number - other.number)
  const end = () => selectMessages(scope, [])
  useMobileLayerHistory(true, end)
  // Whoever has chosen a message stands there, and not in here.
  useEffect(() => {
    const leave = (event: KeyboardEvent) => {
      if (event.key !== 'Escape' || event.defaultPrevented) return
      event.preventDefault()
      selectMessages(scope, [])
    }
    document.addEventListener('keydown', leave)
    return () => document.removeEventListener('keydown', leave)
  }, [scope])

  async function copy() {
    const hasSeveral = new Set(messages.map(({ sender_id }) => sender_id)).size > 1
    const read = (textOf: typeof messageCopyText) =>
      messages
        .map(message => (hasSeveral ? `${people(message.sender_id).name}: ${textOf(message)}` : textOf(message)))
        .join('\n\n')
    const words = { done: t('Messages copied'), failed: t('The text was not copied') }
    if (await attempt(() => copyStored(read(messageStoredText), read(messageCopyText)), words)) end()
  }

  async function save() {
    setIsSaving(true)
    const isDone = await attempt(() => saveMessages({ messages, requestId }), {
      done: t('Saved to Saved Messages'),
      failed: t('The messages were not saved'),
    })
    setIsSaving(false)
    if (isDone) end()
  }

  return (
    <div className="chat-composer chat-selection">
      {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- what had the focus is gone */}
      <RiridaIconButton label={t('Cancel')} onClick={end} autoFocus>
        <CloseGlyph />
      </RiridaIconButton>
      <output className="flex-1">{t('{0} selected', messages.length)}</output>
      <Button variant="ghost" onClick={() => void copy()}>
        <RiridaCopy size={16} />
        <span className="chat-selection-word">{t('Copy text')}</span>
      </Button>
      <Button variant="ghost" busy={isSaving} onClick={() => void save()}>
        <RiridaBookmark size={16} />
        <span className="chat-selection-word">{t('Save for me')}</span>
      </Button>
      <Button onClick={() => openForwarding({ messages, onDone: end })}>
        <RiridaForward size={16} className="rtl:-scale-x-100" />
        {t('Forward')}
      </Button>
    </div>
  )
}
