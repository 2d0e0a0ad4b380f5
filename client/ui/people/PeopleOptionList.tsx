/*
 * Draws a searchable listbox of people in which the keyboard focus stays in the search field while
 * a highlight moves over the options. Profiles are grouped, filtered by the search words and
 * flattened into one row array of headings and people, of which just the slice around the scroll
 * position is drawn. Keys and clicks end in the same function, which reports the wanted change
 * through `onToggle`. The selection itself is the caller's: a tick appears once the caller passes
 * new `selectedEmails`. State kept here is the typed text and the highlight.
 */
import '#client/ui/kit/Button.css'
import '#client/ui/kit/Field.css'
import '#client/ui/kit/Menu.css'
import './PeoplePicker.css'
import { type KeyboardEvent, type ReactNode, type RefObject, useId, useMemo, useRef, useState } from 'react'
import { CheckGlyph, SearchGlyph } from '#client/ui/kit/glyphs.tsx'
import { useText } from '#client/ui/people/copy.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { matchesSearch, type PersonProfile, selectedFirst } from '#client/ui/people/personProfile.ts'
import { stepOptionIndex } from '#client/ui/people/stepOptionIndex.ts'
import { useVisibleRows } from '#client/ui/people/useVisibleRows.ts'
import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import { wordsOf } from '#common/core/words.ts'

interface PeopleSection {
  /**
   * Part of the React key of the heading. The list uses "selected" and "all" for its own two
   * groups, so a section needs another key.
   */
  key: string
  label: string
  profiles: readonly PersonProfile[]
}

interface PeopleListLabels {
  /** What the list is for. */
  select?: string
  /**
   * Heading over `selectedProfiles`, not over the chosen people within `profiles`.
   */
  selected?: string
  people?: string
  me?: string
  noMatches?: string
  remove?: string
  add?: string
  protected?: string
}

export interface PeopleOptionListProps {
  /** "detailed" shows addresses too. */
  variant?: 'compact' | 'detailed'
  /**
   * Changes what is announced and whether the words for adding and removing appear. It does not
   * limit the choice: with "single" the caller has to drop the former person in `onToggle`.
   */
  selectionMode?: 'multiple' | 'single'
  /** All people in one section, or the `sections` with those who are not chosen, and the `selectedProfiles`. */
  profiles?: readonly PersonProfile[]
  /**
   * Nobody may stand both here and in `selectedProfiles`, or in two sections, because the email is
   * the React key of a row.
   */
  sections?: readonly PeopleSection[]
  /**
   * Gives the people of the first group, but not their tick: that comes from `selectedEmails`, so
   * both have to name the same people.
   */
  selectedProfiles?: readonly PersonProfile[]
  selectedEmails?: readonly string[]
  /** Leaves the chosen people of `profiles` where they are, instead of at the front. */
  preserveSelectionOrder?: boolean
  /**
   * Somebody disabled is still listed and can be highlighted; just the toggling is held back.
   */
  isOptionDisabled?: (profile: PersonProfile, isSelected: boolean) => boolean
  /**
   * Protects from removal alone. Somebody named here who is not chosen can still be added.
   */
  protectedEmails?: readonly string[]
  currentUserEmail?: string
  /** Says why the signed-in person can choose nobody but themselves. Who is chosen already can be taken away. */
  whyAlone?: string
  /** Somebody whose change is under way. */
  updatingEmail?: string | null
  /**
   * The second argument is the state that is wanted, not the present one: a click on a chosen
   * person passes false.
   */
  onToggle: (email: string, isSelected: boolean) => void
  onRequestClose?: () => void
  /** Stands above the people, such as rows of teams. */
  navigation?: ReactNode
  /** A control beside each person. */
  renderOptionAction?: (profile: PersonProfile, isSelected: boolean) => ReactNode
  /** What Enter takes when nobody is found, such as a new address. */
  fallbackValue?: string
  onFallback?: (value: string) => void
  autoFocus?: boolean
  /**
   * When given, it wins over the text kept here, so the caller has to take up `onSearchChange` or
   * typing shows nothing.
   */
  searchValue?: string
  onSearchChange?: (value: string) => void
  searchInputRef?: RefObject<HTMLInputElement | null>
  searchPlaceholder?: string
  labels?: PeopleListLabels
}

/**
 * The two shapes are told apart by `'heading' in row` and `'profile' in row`. `index` counts
 * people alone, across all groups, and so differs from the place in the row array.
 */
type Row = { heading: string; key: string } | { profile: PersonProfile; isSelected: boolean; index: number }

/** People to choose from, by typing a part of a name and by the arrows. However many they are, it answers at once. */
export function PeopleOptionList({
  variant = 'detailed',
  selectionMode = 'multiple',
  profiles,
  sections,
  selectedProfiles,
  selectedEmails = [],
  preserveSelectionOrder = false,
  isOptionDisabled = () => false,
  protectedEmails = [],
  currentUserEmail,
  whyAlone,
  updatingEmail,
  onToggle,
  onRequestClose,
  navigation,
  renderOptionAction,
  fallbackValue,
  onFallback,
  autoFocus = false,
  searchValue,
  onSearchChange,
  searchInputRef,
  searchPlaceholder,
  labels = {},
}: PeopleOptionListProps) {
  const t = useText()
  const id = useId()
  const [ownSearch, setOwnSearch] = useState('')
  const search = searchValue ?? ownSearch
  // The highlight is stored with the search it was set under, so a changed search makes it void
  // without an effect to reset it.
  const [active, setActive] = useState({ search, index: 0 })

  const chosen = new Set(normalizeEmails(selectedEmails))
  const protectedKeys = normalizeEmails(protectedEmails)
  const { select, selected = t('Selected'), people = select ?? t('People') } = labels
  // A string compares by value in the dependencies below, whereas the set, and the default `[]`
  // too, is new on each render and would defeat the memo.
  const chosenKey = [...chosen].join()
  const rows = useMemo(() => {
    const keys = new Set(chosenKey.split(','))
    const groups: PeopleSection[] = [
      { key: 'selected', label: selected, profiles: selectedProfiles ?? [] },
      ...(sections ?? []),
      {
        key: 'all',
        label: people,
        profiles: preserveSelectionOrder ? (profiles ?? []) : selectedFirst(profiles ?? [], [...keys]),
      },
    ]
    const words = wordsOf(search)
    // With `whyAlone` set, just the chosen and the signed-in person stay. Profile emails are
    // compared as they come, here and below, so they must already be in normalized form.
    const isOffered = ({ email }: PersonProfile) =>
      !whyAlone || keys.has(email) || email === normalizeEmail(currentUserEmail)
    // Runs on from group to group. With groups of two and three people the rows are heading, 0, 1,
    // heading, 2, 3, 4. A group without a match adds neither heading nor number.
    let index = 0
    return groups.flatMap(({ key, label, profiles }): Row[] => {
      const found = profiles.filter(profile => isOffered(profile) && matchesSearch(profile, words))
      if (found.length === 0) return []
      const options = found.map(profile => ({ profile, isSelected: keys.has(profile.email), index: index++ }))
      return [{ heading: label, key }, ...options]
    })
  }, [
    chosenKey,
    selected,
    selectedProfiles,
    sections,
    people,
    preserveSelectionOrder,
    profiles,
    search,
    whyAlone,
    currentUserEmail,
  ])
  // Since numbers are given in row order, `options[i].index` equals `i`; the highlight, the
  // element ids and the lookups below count on that.
  const options = rows.filter(row => 'profile' in row)
  // A list that shrinks under the same search pulls the highlight back: index 4 with three people
  // left becomes 2. With nobody left there is no option at the index, which lets Enter reach the
  // fallback.
  const activeIndex = active.search === search ? Math.min(active.index, options.length - 1) : 0

  // Two elements are needed because the navigation and the `whyAlone` text scroll along above the
  // list, so the list need not begin where the scroller does.
  const scroller = useRef<HTMLDivElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const ownInput = useRef<HTMLInputElement>(null)
  const input = searchInputRef ?? ownInput
  const visible = useVisibleRows(scroller, list, rows.length)

  // Locked are a chosen person who is protected, the person being updated, and whoever the caller
  // disables. Clicks and Enter both pass through this check in `choose`.
  const isLocked = (profile: PersonProfile, isSelected: boolean) =>
    (isSelected && protectedKeys.includes(profile.email)) ||
    profile.email === normalizeEmail(updatingEmail) ||
    isOptionDisabled(profile, isSelected)

  function choose(option: (typeof options)[number]) {
    // Also done for a locked person, so that the arrows go on from the place last clicked.
    setActive({ search, index: option.index })
    if (!isLocked(option.profile, option.isSelected)) onToggle(option.profile.email, !option.isSelected)
    // The next name takes the place of this one.
    if (document.activeElement === input.current) input.current?.select()
  }

  function answerKey(event: KeyboardEvent) {
    // While an input method composes a word, Enter and the arrows belong to it and must not choose
    // or move anything here.
    if (event.nativeEvent.isComposing) return
    const index = stepOptionIndex(activeIndex, event.key, options.length)
    // `undefined` means that the key is no step, so it may still be Enter or Escape, or go on to
    // the field as typing.
    if (index !== undefined) {
      event.preventDefault()
      setActive({ search, index })
      const option = options[index]
      // Scrolling goes by row, not by option: in the example above, option 2 is row 4. For the
      // first option row 0 is revealed, so that its heading comes into view too.
      if (option) visible.reveal(index === 0 ? 0 : rows.indexOf(option))
    } else if (event.key === 'Enter') {
      event.preventDefault()
      const option = options[activeIndex]
      // A highlighted person goes before the fallback, even if locked, in which case Enter changes
      // nothing.
      if (option) choose(option)
      else if (fallbackValue) onFallback?.(fallbackValue)
    } else if (event.key === 'Escape' && onRequestClose) {
      // Stopped here so that a surrounding layer does not close as well. Without `onRequestClose`
      // the key travels on untouched.
      event.preventDefault()
      event.stopPropagation()
      onRequestClose()
    }
  }

  // Since rows outside this slice are not in the document, each option carries its position and
  // the full count for screen readers.
  const drawn = rows.slice(visible.first, visible.last)
  const optionId = (index: number) => `${id}-${index}`
  // `aria-activedescendant` may only name an element that exists, and the highlighted row can be
  // scrolled out of the slice.
  const isActiveDrawn = drawn.some(row => 'profile' in row && row.index === activeIndex)
  return (
    <div className="people-list" data-variant={variant}>
      <label className="rd-field rd-search-input people-list-search">
        <SearchGlyph />
        <input
          ref={input}
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- only where the caller opens a list to type in
          autoFocus={autoFocus}
          dir="auto"
          role="combobox"
          aria-expanded
          aria-autocomplete="list"
          aria-controls={`${id}-list`}
          aria-activedescendant={isActiveDrawn ? optionId(activeIndex) : undefined}
          aria-label={searchPlaceholder ?? t('Search name or email...')}
          placeholder={searchPlaceholder ?? t('Search name or email...')}
          autoComplete="off"
          value={search}
          onChange={({ target }) => {
            // Kept up even when the caller controls the text; `searchValue` then simply hides it.
            setOwnSearch(target.value)
            onSearchChange?.(target.value)
            // A new search puts the highlight on the first person, so the list has to start at the
            // top again.
            scroller.current?.scrollTo({ top: 0 })
          }}
          onKeyDown={answerKey}
        />
      </label>
      <div ref={scroller} className="people-list-scroller">
        {navigation}
        {whyAlone && <p className="rd-menu-title">{whyAlone}</p>}
        <div
          ref={list}
          id={`${id}-list`}
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a select shows no pictures, and no part of a list
          role="listbox"
          aria-label={select ?? t('People')}
          aria-multiselectable={selectionMode === 'multiple'}
          style={visible.style}
        >
          {drawn.map(row => {
            if ('heading' in row)
              return (
                <div key={`heading ${row.key}`} role="presentation" className="people-list-row people-list-heading">
                  {row.heading}
                </div>
              )
            const { profile, isSelected, index } = row
            // Kept apart from `isLocked` because this lock alone explains itself: its note takes
            // the place of the address, shows in the compact variant too, and removes the word for
            // taking away.
            const isProtected = isSelected && protectedKeys.includes(profile.email)
            const note = isProtected ? (labels.protected ?? t('This person must keep access')) : undefined
            const isUpdating = profile.email === normalizeEmail(updatingEmail)
            return (
              <div key={profile.email} role="presentation" className="people-list-row">
                {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the search field answers the keys */}
                <div
                  id={optionId(index)}
                  // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
                  role="option"
                  tabIndex={-1}
                  aria-selected={isSelected}
                  aria-disabled={isLocked(profile, isSelected)}
                  aria-busy={isUpdating || undefined}
                  aria-setsize={options.length}
                  aria-posinset={index + 1}
                  data-highlighted={index === activeIndex ? '' : undefined}
                  title={note}
                  className="rd-menu-item people-list-option"
                  onMouseDown={event => event.preventDefault()} // the search field keeps the focus
                  onMouseMove={() => index !== activeIndex && setActive({ search, index })}
                  onClick={() => choose(row)}
                >
                  <PersonAvatar profile={profile} size={variant === 'compact' ? 22 : 28} />
                  <span className="people-list-words">
                    <span>
                      <bdi>{profile.name}</bdi>{' '}
                      {profile.email === normalizeEmail(currentUserEmail) && (
                        <span className="people-list-me">{labels.me ?? t('Me')}</span>
                      )}
                    </span>
                    {(note || variant === 'detailed') && (
                      <small>
                        {note ?? (
                          <>
                            {profile.name !== profile.email && <bdi>{profile.email}</bdi>}
                            {profile.name !== profile.email && profile.detail && ' · '}
                            {profile.detail && <bdi>{profile.detail}</bdi>}
                          </>
                        )}
                      </small>
                    )}
                  </span>
                  {isUpdating ? <i className="rd-busy" /> : isSelected ? <CheckGlyph className="rd-menu-mark" /> : null}
                  {selectionMode === 'multiple' && !isProtected && (
                    <span aria-hidden className="people-list-action">
                      {isSelected ? (labels.remove ?? t('Remove')) : (labels.add ?? t('Add'))}
                    </span>
                  )}
                </div>
                {renderOptionAction?.(profile, isSelected)}
              </div>
            )
          })}
        </div>
        {options.length === 0 && !(fallbackValue && navigation) && (
          <output className="people-list-empty">{labels.noMatches ?? t('No matching people')}</output>
        )}
      </div>
    </div>
  )
}
