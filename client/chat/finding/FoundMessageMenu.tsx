/*
 * Offers the actions of a message on a search result, away from the stream in which the message
 * stands. At first there is only a button; once the late layer has loaded, `MessageActions`
 * supplies further actions, and `MessageMenu` shows them after replying and copying. Actions that
 * need the message in its place first lead there through `show`.
 */
import { useCallback, useMemo } from 'react'
import { useNavigate } from 'react-router'
import { openMessageWindow } from '#client/chat/conversation/messageWindows.ts'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/copy.ts'
import { replyTo } from '#client/chat/message/composition.ts'
import { messageCopyText, messageStoredText } from '#client/chat/message/messageCopyText.ts'
import { copyStored } from '#client/chat/shared/composer/copyStored.ts'
import type { MessageAction } from '#client/chat/shared/message/messageMenu/MobileMessageMenu.tsx'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { useMayWrite } from '#client/chat/useMayWrite.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { useLateLayer } from '#client/ui/kit/useLateLayer.ts'
import type { Conversation } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

const MessageMenu = lazyPage(() => import('#client/chat/shared/message/messageMenu/MessageMenu.tsx'), 'MessageMenu')
const MessageActions = lazyPage(() => import('#client/chat/message/MessageActions.tsx'), 'MessageActions')

/**
 * Loads both modules together, because the menu is nested in the actions and can show nothing with
 * only one of them.
 */
export const loadFoundMessageMenu = () => Promise.all([MessageMenu.preload(), MessageActions.preload()])

interface FoundMessageMenuProps {
  message: RecordOf<'ChatMessage'>
  channel: Conversation
  people: ReturnType<typeof usePeople>
  /** Leads to the message: some things are done where it stands. */
  show: () => void
  menu: ReturnType<typeof useLateLayer>
}

/** What people do with a message in its conversation, for one that was found. */
export function FoundMessageMenu({ message, channel, people, show, menu }: FoundMessageMenuProps) {
  const t = useText()
  const navigate = useNavigate()
  const go = useCallback((address: string) => void navigate(address), [navigate])
  const { mayChange, mayWrite } = useMayWrite(channel)
  const { id, workspace_id } = channel
  const { parent_message_id: root } = message
  // Stands in for the stream that the message actions expect. A message within a thread gets the
  // scope and view of that thread, while a null `root` becomes undefined and means the
  // conversation itself. The memo keeps the same object from render to render until one of its
  // inputs changes.
  const stream = useMemo(
    () => ({
      scope: conversationScope(id, root ?? undefined),
      view: openMessageWindow(id, workspace_id, root ?? undefined),
      mayChange,
      mayWrite,
      go,
    }),
    [id, workspace_id, root, mayChange, mayWrite, go],
  )
  // `useAuth` is a hook, so this has to stay above the early return below.
  const isOwn = message.sender_id === useAuth().user?.email
  const { isLoaded, reach, layer } = menu
  // The same button serves before and after loading. The handlers in `reach` are there only until
  // the menu is loaded; from then on `MessageMenu` receives it as its own button.
  const button = (
    <RiridaIconButton label={t('More actions')} {...(!isLoaded && reach)}>
      <RiridaMore size={16} />
    </RiridaIconButton>
  )
  if (!isLoaded) return button
  const copy = () =>
    attempt(() => copyStored(messageStoredText(message), messageCopyText(message)), {
      done: t('Message copied'),
      failed: t('The text was not copied'),
    })
  // Replying is offered only to those who may write here. It carries `isThere`, as it is done at
  // the message itself, whereas copying works from the list and leaves the search as it is.
  const first: MessageAction[] = [
    ...(mayWrite
      ? [{ label: t('Reply'), icon: <RiridaReply />, onSelect: replyTo(stream, message), isThere: true }]
      : []),
    { label: t('Copy text'), icon: <RiridaCopy />, onSelect: () => void copy() },
  ]
  return (
    <MessageActions {...{ message, stream, isOwn, people }}>
      {rest => (
        <MessageMenu
          button={button}
          actions={[...first, ...rest].map(action => ({
            ...action,
            onSelect(selected) {
              // This comes before the action, so the message is already being opened when, for
              // instance, a reply to it begins.
              if (action.isThere) show()
              action.onSelect(selected)
            },
          }))}
          selectedText={() => ''}
          {...layer}
        />
      )}
    </MessageActions>
  )
}
