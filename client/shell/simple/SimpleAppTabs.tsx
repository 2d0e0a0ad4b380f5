import { type KeyboardEvent, type PointerEvent, useEffect, useRef, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { moveAppTab } from '#client/shell/simple/appTabs.ts'
import { useText } from '#client/shell/simple/copy.ts'
import type { AppTab } from '#client/shell/simple/useAppTabs.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

interface Drag {
  id: string
  pointer: number
  from: number
  /** Over which tab it is, once it has left its place. */
  over?: string
}

/** So far a pointer goes before a press becomes a drag. */
const LEEWAY = 8
/** Near an edge the strip moves on, by so much at once. */
const EDGE = 18
const STEP = 16

const tabAt = (x: number, y: number) =>
  document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-app-tab]')?.dataset.appTab

interface SimpleAppTabsProps {
  tabs: readonly AppTab[]
  /** Closes a tab, and answers which one comes next. */
  close: (id: string) => string | undefined
}

/** The open apps. People drag them into their own order, or move them with Alt and an arrow. */
export function SimpleAppTabs({ tabs, close }: SimpleAppTabsProps) {
  const t = useText()
  const { language } = useLanguage()
  const strip = useRef<HTMLDivElement>(null)
  const [drag, setDrag] = useState<Drag>()
  const active = tabs.find(({ isActive }) => isActive)?.app.id

  const find = (id: string) => strip.current?.querySelector(`[data-app-tab="${id}"]`)
  const show = (id: string) => find(id)?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  useEffect(() => {
    const tab = strip.current?.querySelector('[aria-current]')?.parentElement
    if (active) tab?.scrollIntoView({ block: 'nearest', inline: 'nearest' })
  }, [active])

  function press(event: PointerEvent, id: string) {
    const isGrip = !!(event.target as Element).closest('[data-grip]')
    const isLink = !!(event.target as Element).closest('a')
    if (!event.isPrimary || event.button !== 0 || tabs.length < 2) return
    if (isGrip || (isLink && event.pointerType !== 'touch'))
      setDrag({ id, pointer: event.pointerId, from: event.clientX })
  }

  function follow({ pointerId, buttons, clientX: x, clientY: y }: PointerEvent) {
    if (!drag || drag.pointer !== pointerId) return
    if (!buttons) return setDrag(undefined) // let go outside of the strip, which does not hear of it
    if (!drag.over && Math.abs(x - drag.from) < LEEWAY) return
    const element = strip.current!
    if (!element.hasPointerCapture(pointerId)) element.setPointerCapture(pointerId)
    const { left, right } = element.getBoundingClientRect()
    if (x < left + EDGE) element.scrollBy(-STEP, 0)
    else if (x > right - EDGE) element.scrollBy(STEP, 0)
    setDrag({ ...drag, over: tabAt(x, y) ?? drag.over ?? drag.id })
  }

  function drop() {
    if (drag?.over) moveAppTab(drag.id, drag.over)
    setDrag(undefined)
  }

  function moveByKey(event: KeyboardEvent, place: number, isGrip: boolean) {
    const { key, altKey, ctrlKey, metaKey, shiftKey } = event
    if ((key !== 'ArrowLeft' && key !== 'ArrowRight') || ctrlKey || metaKey || shiftKey || !(altKey || isGrip)) return
    event.preventDefault() // the browser would go back
    const isForward = (key === 'ArrowRight') === (language !== 'fa')
    const { id } = tabs[place]!.app
    const target = tabs[place + (isForward ? 1 : -1)]
    if (!target) return
    moveAppTab(id, target.app.id)
    requestAnimationFrame(() => show(id))
  }

  function closeTab(id: string) {
    const next = close(id)
    requestAnimationFrame(() => {
      const link = (next && find(next)?.querySelector('a')) || document.querySelector<HTMLElement>('[data-simple-home]')
      link?.focus()
    })
  }

  if (!tabs.length) return null
  return (
    <div
      ref={strip}
      // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- these are no fields of a form
      role="group"
      aria-label={t('Open apps')}
      className="app-tabs-open"
      onPointerMove={follow}
      onPointerUp={drop}
      onPointerCancel={() => setDrag(undefined)}
    >
      {tabs.map(({ app, page, isActive }, place) => {
        const Icon = app.icon
        const name = pickLanguageText(language, app.en, app.fa, app.tr)
        return (
          <span
            key={app.id}
            role="presentation"
            data-app-tab={app.id}
            className={classNames(
              'app-tab',
              drag?.over && drag.id === app.id && 'is-dragged',
              drag?.over === app.id && drag.id !== app.id && 'is-target',
            )}
            onPointerDown={event => press(event, app.id)}
          >
            {tabs.length > 1 && (
              <RiridaIconButton
                label={t('Move {0}', name)}
                data-grip
                className="app-tab-grip"
                // It lies over the icon, and nobody sees it under a finger: whoever only presses it wants the app.
                onClick={() => find(app.id)?.querySelector('a')?.click()}
                onKeyDown={event => moveByKey(event, place, true)}
              >
                <RiridaGrip size={14} />
              </RiridaIconButton>
            )}
            <AppTabLink
              app={app.entitlement}
              page={page}
              title={name}
              draggable={false}
              aria-current={isActive ? 'page' : undefined}
              aria-keyshortcuts="Alt+ArrowLeft Alt+ArrowRight"
              onKeyDown={event => moveByKey(event, place, false)}
            >
              <Icon size={18} />
              <span>{name}</span>
            </AppTabLink>
            <RiridaIconButton label={t('Close {0}', name)} onClick={() => closeTab(app.id)}>
              <RiridaClose size={14} />
            </RiridaIconButton>
          </span>
        )
      })}
    </div>
  )
}
