import './EmojiPicker.css'
import { type ReactNode, Suspense, useRef } from 'react'
import { useText } from '#client/chat/shared/composer/copy.ts'
import { loadEmojiCatalogue } from '#client/chat/shared/composer/emoji/emojiCatalogue.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaSmile } from '#client/ui/icons/RiridaSmile.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useLateLayer } from '#client/ui/kit/useLateLayer.ts'

const EmojiPicker = lazyPage(() => import('#client/chat/shared/composer/emoji/EmojiPicker.tsx'), 'emoji-picker')

interface EmojiButtonProps {
  /** Whoever gets the emoji also takes the focus. */
  onSelect: (emoji: string) => void
  label?: string
  /** The icon. */
  children?: ReactNode
}

/** Opens all emojis. They load when somebody reaches for the button. */
export function EmojiButton({ onSelect, label, children = <RiridaSmile size={18} /> }: EmojiButtonProps) {
  const t = useText()
  const { language } = useLanguage()
  const chosen = useRef('')
  const { isLoaded, reach, layer } = useLateLayer(() =>
    Promise.all([EmojiPicker.preload(), loadEmojiCatalogue(language)]),
  )
  const look = { label: label ?? t('Emoji'), children }
  if (!isLoaded) return <RiridaIconButton {...look} {...reach} />
  return (
    <Popover {...layer}>
      <PopoverTrigger>
        <RiridaIconButton {...look} />
      </PopoverTrigger>
      <PopoverContent
        side="top"
        align="end"
        aria-label={look.label}
        className="emoji-popover"
        onCloseAutoFocus={event => {
          if (!chosen.current) return
          event.preventDefault()
          onSelect(chosen.current)
          chosen.current = ''
        }}
      >
        <Suspense>
          <EmojiPicker
            onSelect={emoji => {
              chosen.current = emoji
              layer.onOpenChange(false)
            }}
          />
        </Suspense>
      </PopoverContent>
    </Popover>
  )
}
