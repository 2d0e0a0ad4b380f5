/*
 * Draws the home sections in an order that people change by dragging a grip or pressing arrow keys
 * on it. Order and folded sections are preferences, and each passes through a reader that turns
 * the stored value into a usable one. Both ways of moving end in move, which hands the work to
 * moveSection. The section being dragged and the one beneath it are plain state, set while a drag
 * lasts and cleared when it ends.
 */
import { type DragEvent, type KeyboardEvent, type ReactNode, useState } from 'react'
import { readFlags, readIds, usePreference } from '#client/core/device/usePreference.ts'
import { useText } from '#client/shell/home/copy.ts'
import { HomeSection } from '#client/shell/home/HomeSection.tsx'
import { UnreadHint } from '#client/ui/frame/UnreadHint.tsx'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { KeptRoom } from '#client/ui/loaders/KeptRoom.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

/**
 * Serves as the default order, as the list of keys accepted from storage, and as the source of the
 * type below. A key added here reaches people with a stored order too, behind the sections they
 * have placed.
 */
const sections = ['recents', 'spaces', 'channels', 'direct'] as const
export type HomePanelKey = (typeof sections)[number]

export interface HomePanel {
  title: string
  count: number
  body: ReactNode
  isLoading?: boolean
  /** Reads again what did not arrive. */
  retry?: (() => void) | false
  /** How many rows it will have, where that is known before they are there. */
  expected?: number
  /** A button that adds something. */
  add?: ReactNode
}

/** Those that are stored, as far as there are such, and then all others. */
export const readSectionOrder = (stored: unknown): HomePanelKey[] => {
  const known = readIds(stored).filter((key): key is HomePanelKey => (sections as readonly string[]).includes(key))
  // A Set keeps the first occurrence, so stored keys hold their place and the defaults fill in
  // what is missing. The result contains each section exactly once, which moveSection and the
  // rendering rely on.
  return [...new Set([...known, ...sections])]
}

/** Puts a section where another one stands. */
export function moveSection(order: readonly HomePanelKey[], key: HomePanelKey, onto: HomePanelKey) {
  const others = order.filter(each => each !== key)
  // The index comes from the full order, not from the shortened one. Moving recents onto channels
  // gives index 2; without recents the rest is spaces, channels, direct, and inserting at 2 yields
  // spaces, channels, recents, direct. The moved section thus ends at the very position the target
  // had.
  others.splice(order.indexOf(onto), 0, key)
  return others
}

/** Sections that people fold, and put into the order in which they need them. */
export function HomePanels({ panels }: { panels: Record<HomePanelKey, HomePanel> }) {
  const t = useText()
  const [order, changeOrder] = usePreference('ririda.home.sectionOrder.v2', readSectionOrder)
  const [collapsed, changeCollapsed] = usePreference('ririda.home.collapsedSections.v2', readFlags)
  const [dragged, setDragged] = useState<HomePanelKey>()
  const [target, setTarget] = useState<HomePanelKey>()

  // Ignores a missing target and a section moved onto itself. The update works on the current
  // order, not on the one from this render.
  const move = (key: HomePanelKey, onto: HomePanelKey | undefined) =>
    onto && onto !== key && changeOrder(now => moveSection(now, key, onto))

  function followKeys(event: KeyboardEvent<HTMLElement>, key: HomePanelKey) {
    // In a right-to-left layout the left arrow points forward, so the two horizontal keys swap
    // their meaning.
    const isBackwards = getComputedStyle(event.currentTarget).direction === 'rtl'
    const steps: Record<string, number> = {
      ArrowUp: -1,
      ArrowDown: 1,
      ArrowLeft: isBackwards ? 1 : -1,
      ArrowRight: isBackwards ? -1 : 1,
    }
    const step = steps[event.key]
    // Other keys leave here before preventDefault, so Tab and Enter keep their usual effect.
    if (!step) return
    event.preventDefault()
    // Kept in a variable because currentTarget is no longer set when the frame callback runs.
    const button = event.currentTarget
    // At either end the index is -1 or 4, which reads as undefined, and move then does nothing.
    move(key, order[order.indexOf(key) + step])
    requestAnimationFrame(() => button.focus()) // which it loses when it moves
  }

  return order.map(key => {
    const { title, count, body, isLoading, retry, expected, add } = panels[key]
    const isOpen = !collapsed[key]
    // Loading comes before retry, and retry before the body: waiting rows win over the hint, and
    // the hint wins over content.
    const arrived = retry ? <UnreadHint onRetry={retry} /> : body
    const content = isLoading ? <WaitingRows className="home-row" count={expected} /> : arrived
    return (
      <HomeSection
        key={key}
        title={title}
        note={isLoading || retry ? '—' : count}
        className="home-panel"
        data-target={target === key && dragged !== key}
        onDragOver={event => {
          // A browser permits a drop where dragover is cancelled. This happens just for a drag
          // that began at one of these grips, so files or text from elsewhere are not accepted.
          if (!dragged) return
          event.preventDefault()
          setTarget(key)
        }}
        onDrop={(event: DragEvent) => {
          event.preventDefault()
          if (dragged) move(dragged, key)
        }}
        toggle={
          <button
            type="button"
            aria-expanded={isOpen}
            aria-label={title}
            className="home-fold"
            onClick={() => changeCollapsed(now => ({ ...now, [key]: isOpen }))}
          >
            <RiridaChevronDown size={14} className={isOpen ? '' : '-rotate-90 rtl:rotate-90'} />
          </button>
        }
        actions={
          <>
            <RiridaIconButton
              label={t('Move {0}', title)}
              className="home-grip"
              draggable
              onDragStart={event => {
                event.dataTransfer.effectAllowed = 'move'
                event.dataTransfer.setData('text/plain', title)
                // The grip lies inside the section element that HomeSection renders, so the whole
                // section is shown under the pointer and not the small button.
                event.dataTransfer.setDragImage(event.currentTarget.closest('section')!, 0, 0)
                setDragged(key)
              }}
              onDragEnd={() => {
                // Dragend follows a drop as well as a cancelled drag, so clearing here covers
                // both.
                setDragged(undefined)
                setTarget(undefined)
              }}
              onKeyDown={event => followKeys(event, key)}
            >
              <RiridaGrip size={16} />
            </RiridaIconButton>
            {add}
          </>
        }
      >
        {isOpen &&
          (expected ? (
            content
          ) : (
            <KeptRoom name={`home-${key}`} isWaiting={!!isLoading}>
              {content}
            </KeptRoom>
          ))}
      </HomeSection>
    )
  })
}
