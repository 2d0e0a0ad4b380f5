import { type ComponentProps, type ReactElement, useState } from 'react'
import { useText } from '#client/chat/shared/message/copy.ts'
import { useHoverLayer } from '#client/chat/shared/message/useHoverLayer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'
import { tabKeys } from '#client/ui/kit/tabKeys.ts'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { resolveMentionPerson } from '#client/ui/people/resolveMentionPerson.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { type Reacted, reactionDetailEntries } from '#common/chat/reactions.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** So long the pointer rests on a reaction before the panel opens. */
const OPEN_MS = 180

interface ReactionDetailsPopoverProps extends DetailsProps {
  children: ReactElement<ComponentProps<'button'>>
}

/** Shows who has reacted while the pointer rests on its child, and until somebody closes it after a right click or long press. */
export function ReactionDetailsPopover({ children, ...details }: ReactionDetailsPopoverProps) {
  const t = useText()
  const layer = useHoverLayer(OPEN_MS)
  const [isPinned, setIsPinned] = useState(false)
  const closeSoon = () => isPinned || layer.closeSoon()
  function close() {
    setIsPinned(false)
    layer.close()
  }
  return (
    <Popover open={layer.isOpen} onOpenChange={close} historyBack={false} isOpenedByClick={false}>
      <PopoverAnchor
        asChild
        onPointerEnter={({ pointerType }) => pointerType === 'mouse' && layer.openSoon()}
        onPointerLeave={closeSoon}
        onFocus={({ target }) => target.matches(':focus-visible') && layer.openSoon()}
        onBlur={closeSoon}
        onContextMenu={event => {
          event.preventDefault()
          event.stopPropagation()
          setIsPinned(true)
          layer.open()
        }}
      >
        {children}
      </PopoverAnchor>
      <PopoverContent
        aria-label={t('Reaction details')}
        side="top"
        align="center"
        sideOffset={8}
        className="reaction-details"
        data-pinned={isPinned}
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => event.preventDefault()}
        onPointerEnter={layer.open}
        onPointerLeave={closeSoon}
      >
        <Details {...details} />
        <p className="reaction-details-hint">
          {isPinned ? t('Click outside to close') : t('Right-click to keep open')}
        </p>
      </PopoverContent>
    </Popover>
  )
}

interface DetailsProps {
  of: Reacted
  workspaceId?: string | null
  /** Whose tab is open at first. */
  initialEmoji?: string
}

function Details({ of, workspaceId, initialEmoji = '' }: DetailsProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { language } = useLanguage()
  const { members } = useMemberDirectory(workspaceId ?? undefined)
  const [tab, setTab] = useState(initialEmoji)
  const entries = reactionDetailEntries(of)
  const counts = Object.entries(of.reactions ?? {}).map(([emoji, people]) => [emoji, people.length] as const)
  return (
    <>
      <div role="tablist" className="reaction-details-tabs">
        {[['', entries.length] as const, ...counts].map(([emoji, count]) => (
          <button
            key={emoji}
            type="button"
            role="tab"
            aria-selected={emoji === tab}
            tabIndex={emoji === tab ? 0 : -1}
            className="reaction"
            onClick={() => setTab(emoji)}
            onKeyDown={tabKeys}
          >
            <span className={emoji && 'reaction-emoji'}>{emoji || t('All')}</span>
            {formatNumber(count, language)}
          </button>
        ))}
      </div>
      <ul className="reaction-details-people">
        {entries
          .filter(({ emoji }) => !tab || emoji === tab)
          .map(({ id, emoji, email, reactedAt }) => {
            const { name, avatarUrl } = resolveMentionPerson({
              email,
              profile: members.find(member => member.email === email),
            })
            return (
              <li key={id}>
                <Face name={name} src={avatarUrl} size={24} />
                <span className="reaction-details-who">
                  <span>
                    <bdi>{name}</bdi>
                  </span>
                  {reactedAt && (
                    <time dateTime={reactedAt}>
                      {formatDate(reactedAt, { dateStyle: 'medium', timeStyle: 'short' })}
                    </time>
                  )}
                </span>
                <span className="reaction-emoji">{emoji}</span>
              </li>
            )
          })}
      </ul>
    </>
  )
}
