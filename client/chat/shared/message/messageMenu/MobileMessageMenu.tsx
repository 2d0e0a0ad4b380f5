import '#client/ui/kit/Menu.css'
import '#client/chat/composer/emoji/EmojiPicker.css'
import './MobileMessageMenu.css'
import { type ReactNode, Suspense, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import EmojiPicker from '#client/chat/composer/emoji/EmojiPicker.tsx'
import { useQuickReactions } from '#client/chat/composer/emoji/quickReactions.ts'
import { copyAppearance } from '#client/chat/message/messageMenu/copyAppearance.ts'
import { layoutMobileMessageMenu } from '#client/chat/message/messageMenu/layoutMobileMessageMenu.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'

export interface MessageAction {
  label: string
  icon: ReactNode
  /** Is told which part of the text somebody has chosen before, if any. */
  onSelect: (selectedText: string) => void
  tone?: 'danger'
  /** It goes on where the message stands, so whoever asks for it elsewhere is led there. */
  isThere?: boolean
}

interface MobileMessageMenuProps {
  /** Finds the message that was pressed. */
  source: () => HTMLElement
  isOwn: boolean
  /** Without it nobody reacts. */
  onReact?: (emoji: string) => void
  actions: readonly MessageAction[]
  onClose: () => void
}

/** What can be done with a message, on a phone: the message is lifted out of its conversation, which waits behind it. */
export default function MobileMessageMenu({ source, isOwn, onReact, actions, onClose }: MobileMessageMenuProps) {
  const t = useText()
  const quickReactions = useQuickReactions()
  const [hasAll, setHasAll] = useState(false)
  const dialog = useRef<HTMLDialogElement>(null)
  /** The finger that has opened the menu still lies on the screen: lifting it chooses nothing. */
  const hasPressed = useRef(false)
  useMobileLayerHistory(true, onClose)

  const lift = useEffectEvent((element: HTMLDialogElement) => {
    const pressed = source()
    const [reactions, preview, list] = element.querySelectorAll<HTMLElement>(':scope > div')
    // Somebody who was writing sees the keyboard go, and would see it return with the focus.
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
    element.showModal()
    element.focus()
    const box = pressed.getBoundingClientRect()
    const copy = copyAppearance(pressed)
    preview!.replaceChildren(copy)
    preview!.style.borderRadius = getComputedStyle(pressed).borderRadius

    function layOut() {
      const { offsetLeft = 0, offsetTop = 0, width = innerWidth, height = innerHeight } = window.visualViewport ?? {}
      const inner = getComputedStyle(element)
      const layout = layoutMobileMessageMenu({
        source: box,
        viewport: { left: offsetLeft, top: offsetTop, width, height },
        safe: {
          top: parseFloat(inner.paddingTop),
          bottom: parseFloat(inner.paddingBottom),
          left: parseFloat(inner.paddingLeft),
          right: parseFloat(inner.paddingRight),
        },
        isAtRight: box.left + box.width / 2 > offsetLeft + width / 2,
        actionHeight: list!.scrollHeight,
      })
      for (const [part, place] of [
        [reactions!, layout.reactions],
        [preview!, layout.preview],
        [list!, layout.actions],
      ] as const)
        for (const side of ['left', 'top', 'width', 'height'] as const) part.style[side] = `${place[side]}px`
      copy.style.setProperty('scale', String(layout.scale), 'important')
      preview!.dataset.cropped = String(layout.cropped)
      preview!.style.setProperty('--from', `${box.top - layout.preview.top}px`)
    }
    layOut()

    const { visibility } = pressed.style
    pressed.style.visibility = 'hidden'
    const watching = new AbortController()
    const { signal } = watching
    window.visualViewport?.addEventListener('resize', layOut, { signal })
    document.addEventListener('selectionchange', () => getSelection()?.removeAllRanges(), { signal })
    return () => {
      watching.abort()
      element.close()
      pressed.style.visibility = visibility
    }
  })
  useLayoutEffect(() => lift(dialog.current!), [])

  const choose = (act: () => void) => () => {
    onClose()
    act()
  }
  return createPortal(
    // The keyboard closes it with Escape.
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-noninteractive-element-interactions
    <dialog
      ref={dialog}
      tabIndex={-1}
      className="message-menu"
      aria-label={t('Message actions')}
      data-own={isOwn || undefined}
      data-mobile-pull-refresh-ignore="true"
      onCancel={onClose}
      onPointerDown={() => (hasPressed.current = true)}
      onClickCapture={event => {
        if (hasPressed.current || event.detail === 0) return
        event.preventDefault()
        event.stopPropagation()
      }}
      onClick={event => event.target === event.currentTarget && onClose()}
      onContextMenu={event => event.preventDefault()}
    >
      <div className="rd-menu emoji-quick" hidden={hasAll || !onReact}>
        {quickReactions.map(emoji => (
          <button key={emoji} type="button" onClick={choose(() => onReact?.(emoji))}>
            {emoji}
          </button>
        ))}
        <RiridaIconButton label={t('All emojis')} onClick={() => setHasAll(true)}>
          <RiridaMore size={18} />
        </RiridaIconButton>
      </div>
      <div className="message-menu-preview" hidden={hasAll} aria-hidden inert />
      <div className="rd-menu" role="menu" hidden={hasAll}>
        {actions.map(({ label, icon, onSelect, tone }) => (
          <button
            key={label}
            type="button"
            role="menuitem"
            className={`rd-menu-item${tone ? ` rd-menu-item--${tone}` : ''}`}
            onClick={choose(() => onSelect(''))}
          >
            {icon}
            {label}
          </button>
        ))}
      </div>
      {hasAll && (
        <section className="rd-menu emoji-popover message-menu-emojis">
          <Suspense>
            <EmojiPicker onSelect={emoji => choose(() => onReact?.(emoji))()} />
          </Suspense>
        </section>
      )}
    </dialog>,
    document.body,
  )
}
