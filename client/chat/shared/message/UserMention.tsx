import './Mentions.css'
import { type KeyboardEvent, type ReactNode, Suspense, useRef } from 'react'
import { MentionStanding } from '#client/chat/message/MentionStanding.tsx'
import { useHoverLayer } from '#client/chat/message/useHoverLayer.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { serializeMention } from '#common/people/mentions.ts'

const UserProfileCard = lazyPage(() => import('#client/chat/message/UserProfileCard.tsx'), 'UserProfileCard')

/** So long the pointer rests on a name before the card opens. */
const OPEN_MS = 420

interface UserMentionProps {
  email: string
  /** The name that stands in the text. */
  label: string
  workspaceId?: string | null
  /** Off where the name is a part of something to press, such as a link. */
  interactive?: boolean
  /** Stands there instead of the name as mentions show it. */
  children?: ReactNode
}

/** Somebody who is mentioned in a text. Resting on the name, pressing it or reaching it by keyboard shows who that is. */
export function UserMention({ email, label, workspaceId, interactive = true, children }: UserMentionProps) {
  const t = useText()
  const card = useRef<HTMLDivElement>(null)
  const isReturning = useRef(false)
  const trigger = useRef<HTMLButtonElement>(null)
  const layer = useHoverLayer(OPEN_MS)
  const name = children ?? (
    <bdi
      className="mention"
      data-mention-type="people"
      data-mention={serializeMention({ prefix: '@', label, mentionType: 'people', mentionId: email })}
    >
      @{label}
    </bdi>
  )
  if (!interactive) return name

  function enterCard(event: KeyboardEvent) {
    const isWay = ['Enter', ' ', 'ArrowDown'].includes(event.key) || (event.key === 'Tab' && !event.shiftKey)
    if (!isWay) return
    const first = card.current?.querySelector<HTMLElement>('button:enabled, a')
    if (event.key !== 'Tab' || first) event.preventDefault()
    if (first) first.focus()
    else if (event.key !== 'Tab') layer.open()
  }

  /** The card lies at the end of the page, but is read where the name stands: from there the key goes on, or back to it. */
  function leaveCard(event: KeyboardEvent) {
    if (event.key !== 'Tab') return
    const stops = [...card.current!.querySelectorAll<HTMLElement>('button:enabled, a')]
    if (!event.shiftKey && document.activeElement !== stops.at(-1)) return
    event.stopPropagation()
    if (event.shiftKey) event.preventDefault()
    returnToName()
    if (!event.shiftKey) layer.close()
  }
  function returnToName() {
    isReturning.current = true
    requestAnimationFrame(() => (isReturning.current = false))
    trigger.current?.focus()
  }

  return (
    <Popover open={layer.isOpen} onOpenChange={isOpen => (isOpen ? layer.open() : layer.close())} historyBack={false}>
      <PopoverTrigger>
        <button
          ref={trigger}
          type="button"
          className="mention-trigger"
          onPointerEnter={({ pointerType }) => {
            void UserProfileCard.preload().catch(() => {}) // it says what is wrong when it is to show
            if (pointerType === 'mouse') layer.openSoon()
          }}
          onPointerLeave={({ pointerType }) => pointerType === 'mouse' && layer.closeSoon()}
          onFocus={({ target }) => !isReturning.current && target.matches(':focus-visible') && layer.open()}
          onBlur={layer.closeSoon}
          onKeyDown={enterCard}
          onClick={event => {
            event.preventDefault() // pressing a name whose card is open does not close it
            event.stopPropagation()
            layer.open()
          }}
        >
          {name}
          {!children && <MentionStanding email={email} />}
        </button>
      </PopoverTrigger>
      <PopoverContent
        ref={card}
        aria-label={t('{0} profile', label)}
        collisionPadding={12}
        className="mention-card"
        onPointerEnter={layer.open}
        onPointerLeave={({ pointerType }) => pointerType === 'mouse' && layer.closeSoon()}
        onFocus={layer.open}
        onBlur={layer.closeSoon}
        onClick={event => event.stopPropagation()}
        onKeyDownCapture={leaveCard} // before it leads round in the card
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => {
          if (!card.current?.contains(document.activeElement)) event.preventDefault()
          isReturning.current = true
          requestAnimationFrame(() => (isReturning.current = false))
        }}
      >
        <Suspense fallback={<ContentSkeleton compact />}>
          <UserProfileCard email={email} label={label} workspaceId={workspaceId} onDone={layer.close} />
        </Suspense>
      </PopoverContent>
    </Popover>
  )
}
