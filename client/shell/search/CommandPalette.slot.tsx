/*
 * Renders the search dialog: a text field above one list of actions, places and search results,
 * steered by keyboard or pointer. The query feeds the server search, the quick actions and the
 * places, whose groups are joined and flattened into rows. The selection is an index into those
 * rows, so drawing, keys and choosing must all use the same order. Choosing a row runs its own
 * action and then closes the dialog, unless the row answers false. An Enter that comes before the
 * answer is remembered and carried out when the search has ended.
 */
import './CommandPalette.css'
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import { useText } from '#client/shell/search/copy.ts'
import { findActions, visibleFirst } from '#client/shell/search/findActions.ts'
import { FoundRow, type SearchRow } from '#client/shell/search/FoundRow.tsx'
import { isForThat, usePlaces } from '#client/shell/search/usePlaces.tsx'
import { useQuickActions } from '#client/shell/search/useQuickActions.tsx'
import { useResultRows } from '#client/shell/search/useResultRows.tsx'
import { useSearch } from '#client/shell/search/useSearch.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogClose, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

/** Finds anything that the person may see, in all their workspaces, and goes there. */
export default function CommandPalette({ close, typed }: Slots['CommandPalette']) {
  const t = useText()
  const id = useId()
  const list = useRef<HTMLDivElement>(null)
  const field = useRef<HTMLInputElement>(null)
  // Read once, at the first render, so that letters typed before the dialog was there are kept.
  // Later changes of the ref have no effect.
  const [query, setQuery] = useState(() => typed.current)
  // The address at opening, kept to tell on closing whether the person has gone elsewhere.
  const [origin] = useState(() => window.location.href)
  const [selected, setSelected] = useState(0)
  const search = useSearch(query)
  const isSearch = !!query.trim()
  const quickActions = useQuickActions(isSearch, () => {
    setQuery('')
    setSelected(0)
  })
  const found = useResultRows(search.results)

  const places = usePlaces(query)
  const called = places.filter(group => !isForThat(group))
  // With a query, the actions and the places are filtered and ranked by name together. Without
  // one, the quick actions stand as they are and those places are left out.
  const actions = isSearch ? visibleFirst([...findActions(quickActions, query), ...called], query) : quickActions
  // True only while nothing at all is shown from the search; results that are already there stay
  // visible during loading.
  const isUnanswered = !found.length && (search.isLoading || !!search.error)
  // This order is the order on the screen. The last groups are held back until the search has
  // answered, so that Enter does not land on them just because results are still to come.
  const groups = [...actions, ...(isSearch ? found : []), ...(isUnanswered ? [] : places.filter(isForThat))]
  const rows = groups.flatMap(group => group.rows)
  // The list can shrink below the selected index, so it is capped: index 6 of 4 rows becomes 3.
  // With no rows it is -1, and rows[at] is then undefined.
  const at = Math.min(selected, rows.length - 1)
  // Actions come first in rows, so an index below their number is an action: with 3 of them, 0 to
  // 2. Those need no answer from the server.
  const isActionChosen = at >= 0 && at < actions.flatMap(group => group.rows).length
  /** The person has pressed Enter before there was an answer. */
  const isAwaited = useRef(false)
  // Without dependencies, so it runs after each render and sees the current rows. It fires once
  // per Enter, because choose clears the flag first.
  useEffect(() => {
    if (isAwaited.current && !search.isLoading) void choose(rows[at])
  })

  async function choose(row: SearchRow | undefined) {
    isAwaited.current = false
    // What was found for the words before is about to go.
    if (!row || (!isActionChosen && (search.isLoading || search.error))) return
    // Awaited, since a row may answer with a promise. Only false itself keeps the dialog open;
    // undefined closes it.
    if ((await row.choose()) !== false) close()
  }

  function followKeys(event: KeyboardEvent) {
    // While an input method is composing, Enter and the arrows belong to it and must not choose or
    // move.
    if (event.nativeEvent.isComposing || event.keyCode === 229) return
    const steps: Record<string, number> = { ArrowDown: 1, ArrowUp: -1 }
    const step = steps[event.key]
    if (!step && event.key !== 'Enter') return
    // Otherwise the arrows would also move the caret within the field.
    event.preventDefault()
    // Enter on a result during loading is put off. An arrow key sets this to false and so takes a
    // waiting Enter back.
    isAwaited.current = !step && !isActionChosen && search.isLoading
    if (isAwaited.current) return
    if (!step) return void choose(rows[at])
    // Stops at both ends instead of going round: from the last of 5 rows, 4, down stays at 4.
    const next = Math.min(Math.max(at + step, 0), rows.length - 1)
    setSelected(next)
    list.current!.querySelectorAll('[role=option]')[next]?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <Dialog open onOpenChange={isOpen => !isOpen && close()}>
      <DialogContent
        className="rd-palette"
        hideCloseButton
        aria-describedby={undefined}
        onOpenAutoFocus={event => {
          event.preventDefault() // it would select what is there, and the next letter would replace it
          field.current!.focus()
        }}
        onCloseAutoFocus={event => {
          // Whoever has gone somewhere begins there, and not in the sidebar where they were before.
          if (window.location.href === origin || document.activeElement !== document.body) return
          event.preventDefault()
          document.getElementById('page')?.focus({ preventScroll: true })
        }}
      >
        <DialogTitle className="sr-only">{t('Search')}</DialogTitle>
        <div className="rd-palette-field">
          <RiridaSearch size={18} />
          <input
            ref={field}
            role="combobox"
            aria-label={t('Search or jump to…')}
            aria-expanded
            aria-controls={id}
            aria-activedescendant={rows[at] && `${id}-${at}`}
            aria-autocomplete="list"
            autoComplete="off"
            spellCheck={false}
            enterKeyHint="go"
            dir="auto"
            maxLength={200}
            placeholder={t('Search or jump to…')}
            value={query}
            onChange={event => {
              // Whoever types on after Enter no longer means the earlier words.
              isAwaited.current = false
              setQuery(event.target.value)
              setSelected(0)
              list.current!.scrollTop = 0
            }}
            onKeyDown={followKeys}
          />
          <DialogClose>
            <button type="button" aria-label={t('Close')} className="rd-palette-close">
              <kbd aria-hidden>{'Esc'}</kbd>
              <CloseGlyph />
            </button>
          </DialogClose>
        </div>
        <div
          ref={list}
          id={id}
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a select shows nothing but words
          role="listbox"
          aria-label={t('Search results')}
          aria-busy={isSearch && search.isLoading}
          className="rd-palette-list"
        >
          {groups.map(({ key, heading, rows: ofGroup }) => (
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
            <div key={key} role="group" aria-label={heading}>
              {heading && <h3 aria-hidden>{heading}</h3>}
              {ofGroup.map(row => {
                // Found by identity in the flat list, so it counts across groups. The same number
                // makes the id to which aria-activedescendant points.
                const place = rows.indexOf(row)
                return (
                  <FoundRow
                    key={row.key}
                    id={`${id}-${place}`}
                    row={row}
                    query={isSearch ? query : ''}
                    isSelected={place === at}
                    onPointerMove={() => setSelected(place)}
                    onClick={() => void choose(row)}
                  />
                )
              })}
            </div>
          ))}
        </div>
        {isSearch && (isUnanswered || !rows.length) && <Outcome query={query.trim()} {...search} />}
      </DialogContent>
    </Dialog>
  )
}

/**
 * The order of the checks matters: loading wins over an error, and “nothing found” is said only
 * when neither holds.
 */
interface OutcomeProps {
  query: string
  isLoading: boolean
  error?: unknown
  retry: () => void
}

/** What stands there instead of results. */
function Outcome({ query, isLoading, error, retry }: OutcomeProps) {
  const t = useText()
  if (isLoading)
    return (
      <output aria-label={t('Loading…')} className="grid gap-lg p-lg">
        {['w-1/2', 'w-2/3', 'w-1/3'].map(width => (
          <Skeleton key={width} className={width} />
        ))}
      </output>
    )
  if (error)
    return (
      <div role="alert" className="rd-palette-outcome">
        <p>{t('Search failed. Please try again.')}</p>
        <Button variant="outline" size="sm" onClick={retry}>
          {t('Try again')}
        </Button>
      </div>
    )
  return (
    <output className="rd-palette-outcome">
      <p>{t('Nothing found for “{0}”', query)}</p>
      <small>{t('Try fewer letters, or another word.')}</small>
    </output>
  )
}
