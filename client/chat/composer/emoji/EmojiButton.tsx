import './EmojiPicker.css'
import { type ReactNode, Suspense, useRef, useState } from 'react'
import { useQuickReactions } from '#client/chat/composer/emoji/quickReactions.ts'
import { useText } from '#client/chat/shared/composer/copy.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaSmile } from '#client/ui/icons/RiridaSmile.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

const EmojiPicker = lazyPage(() => import('#client/chat/composer/emoji/EmojiPicker.tsx'), 'emoji-picker')

interface EmojiButtonProps {
  /** Whoever gets the emoji also takes the focus, if it is not to stay at the button. */
  onSelect: (emoji: string) => void
  /** Offers first what the person reacts with most, and the others behind one more button. */
  isReaction?: boolean
  label?: string
  /** The icon. */
  children?: ReactNode
}

/** Opens all emojis. They load when somebody reaches for the button. */
export function EmojiButton({
  onSelect,
  isReaction = false,
  label,
  children = <RiridaSmile size={18} />,
}: EmojiButtonProps) {
  const t = useText()
  const { language } = useLanguage()
  const [hasAll, setHasAll] = useState(!isReaction)
  const chosen = useRef('')
  const { isLoaded, reach, layer } = useLateLayer(() =>
    Promise.all([
      EmojiPicker.preload(),
      import('#client/chat/composer/emoji/emojiCatalogue.ts').then(emojis => emojis.loadEmojiCatalogue(language)),
    ]),
  )
  const look = { label: label ?? t('Emoji'), children }
  if (!isLoaded) return <RiridaIconButton {...look} {...reach} />

  function choose(emoji: string) {
    chosen.current = emoji
    layer.onOpenChange(false)
  }
  return (
    <Popover {...layer}>
      <PopoverTrigger>
        <RiridaIconButton {...look} />
      </PopoverTrigger>
      <PopoverContent
        side="top"
        align={isReaction ? 'center' : 'end'}
        aria-label={look.label}
        className={hasAll ? 'emoji-popover' : 'emoji-quick'}
        onCloseAutoFocus={event => {
          setHasAll(!isReaction)
          if (!chosen.current) return
          if (!isReaction) event.preventDefault()
          onSelect(chosen.current)
          chosen.current = ''
        }}
      >
        {hasAll ? (
          <Suspense fallback={<WaitingEmojis />}>
            <EmojiPicker onSelect={choose} />
          </Suspense>
        ) : (
          <>
            <QuickReactions onSelect={choose} />
            <RiridaIconButton label={t('All emojis')} onClick={() => setHasAll(true)}>
              <RiridaMore size={18} />
            </RiridaIconButton>
          </>
        )}
      </PopoverContent>
    </Popover>
  )
}

/** The search and some rows of emojis, until their names are there. */
function WaitingEmojis() {
  const t = useText()
  return (
    <output aria-label={t('Loading…')} className="grid gap-md p-sm">
      <Skeleton className="h-control w-full" />
      {[1, 2, 3, 4, 5, 6, 7].map(row => (
        <Skeleton key={row} className="h-control-sm w-full" />
      ))}
    </output>
  )
}

const QuickReactions = ({ onSelect }: { onSelect: (emoji: string) => void }) =>
  useQuickReactions().map(emoji => (
    <button key={emoji} type="button" onClick={() => onSelect(emoji)}>
      {emoji}
    </button>
  ))
