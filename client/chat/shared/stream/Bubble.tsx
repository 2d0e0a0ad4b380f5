import { type HTMLAttributes, Suspense, useRef, useState } from 'react'
import { useText } from '#client/chat/copy.ts'
import type { MessageAction } from '#client/chat/shared/message/messageMenu/MobileMessageMenu.tsx'
import { useLongPress } from '#client/chat/shared/message/messageMenu/useLongPress.ts'
import { MessageText } from '#client/chat/shared/message/MessageText.tsx'
import { ReactionButton } from '#client/chat/shared/message/reactions/ReactionButton.tsx'
import { Reactions } from '#client/chat/shared/message/reactions/Reactions.tsx'
import { useReactions } from '#client/chat/shared/message/reactions/useReactions.ts'
import type { usePeople } from '#client/chat/shared/usePeople.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { Reacted } from '#common/chat/reactions.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

const MobileMessageMenu = lazyPage(
  () => import('#client/chat/shared/message/messageMenu/MobileMessageMenu.tsx'),
  'MobileMessageMenu',
)

interface BubbleProps {
  /** A message or a comment. */
  said: Reacted & {
    workspace_id: string | null
    body_rich: string
    attachments?: object[]
    edited_at?: string | null
  }
  isOwn: boolean
  people: ReturnType<typeof usePeople>
  /** Sends a reaction. Without it nobody reacts. */
  react?: (emoji: string, isOn: boolean) => Promise<unknown>
  /** The replies to it. Without it there are no threads, as within one. */
  thread?: { count: number; unread?: number; emails: readonly string[]; open: () => void }
  /** What else can be done with it, such as changing it. */
  actions?: readonly MessageAction[]
  /** Of the bubble itself. */
  attributes?: HTMLAttributes<HTMLDivElement> & { [data: `data-${string}`]: string | boolean | undefined }
}

interface SaidTextProps {
  body: string
  workspaceId?: string | null
  hasFiles: boolean
}

/** The words of a message. Above files they stand apart. */
export function SaidText({ body, workspaceId, hasFiles }: SaidTextProps) {
  if (!body) return null
  const text = <MessageText body={body} workspaceId={workspaceId} />
  return hasFiles ? <div>{text}</div> : text
}

/** What somebody has said, with what can be done with it: beside it for a mouse, and in a menu for a finger that stays on it. */
export function Bubble({ said, isOwn, people, react, thread, actions = [], attributes }: BubbleProps) {
  const t = useText()
  const { workspace_id, body_rich, attachments = [], edited_at } = said
  const reacting = useReactions(said, async (emoji, isOn) => react?.(emoji, isOn))
  const reactions = react ? reacting : { ...reacting, toggle: () => {} }
  const bubble = useRef<HTMLDivElement>(null)
  const [isMenuOpen, setIsMenuOpen] = useState(false)
  const longPress = useLongPress(() => setIsMenuOpen(true))
  const copy = () =>
    void attempt(() => writeClipboardText(toMentionPlainText(body_rich)), { failed: t('The text was not copied') })
  const copying = body_rich ? [{ label: t('Copy text'), icon: <RiridaCopy />, onSelect: copy }] : []
  return (
    <>
      <div className="chat-bubble-line">
        <div ref={bubble} {...longPress} className="chat-bubble" {...attributes}>
          <SaidText body={body_rich} workspaceId={workspace_id} hasFiles={attachments.length > 0} />
          <FileTiles files={attachments} isLarge />
          {edited_at && <span className="chat-time"> {t('edited')}</span>}
        </div>
        <div className="chat-bubble-tools">
          {react && <ReactionButton reactions={reactions} />}
          {thread && (
            <RiridaIconButton label={t('Reply in thread')} onClick={thread.open}>
              <RiridaReply size={16} className="rtl:-scale-x-100" />
            </RiridaIconButton>
          )}
          {actions.length > 0 && (
            <DropdownMenu>
              <DropdownMenuTrigger>
                <RiridaIconButton label={t('More actions')}>
                  <RiridaMore size={16} />
                </RiridaIconButton>
              </DropdownMenuTrigger>
              <DropdownMenuContent>
                {[...copying, ...actions].map(({ label, icon, ...action }: MessageAction) => (
                  <DropdownMenuItem key={label} {...action}>
                    {icon}
                    {label}
                  </DropdownMenuItem>
                ))}
              </DropdownMenuContent>
            </DropdownMenu>
          )}
        </div>
      </div>
      <Reactions reactions={reactions} workspaceId={workspace_id} />
      {thread && thread.count > 0 && (
        <button type="button" className="chat-thread-link" onClick={thread.open}>
          <span className="flex">
            {thread.emails.slice(0, 3).map(email => (
              <Face key={email} name={people(email).name} src={people(email).avatar_url} size={20} />
            ))}
          </span>
          <span>
            {!!thread.unread && <b>{t('{0} new', thread.unread)} · </b>}
            {thread.count === 1 ? t('1 reply') : t('{0} replies', thread.count)}
          </span>
        </button>
      )}
      {isMenuOpen && (
        <Suspense>
          <MobileMessageMenu
            source={() => bubble.current!}
            isOwn={isOwn}
            onReact={reactions.toggle}
            actions={[
              ...(thread
                ? [
                    {
                      label: t('Reply in thread'),
                      icon: <RiridaReply className="rtl:-scale-x-100" />,
                      onSelect: thread.open,
                    },
                  ]
                : []),
              ...copying,
              ...actions,
            ]}
            onClose={() => setIsMenuOpen(false)}
          />
        </Suspense>
      )}
    </>
  )
}
