/*
 * Lets people search templates, choose one and look at it, all inside a larger form. The search
 * and the wish to see all are kept here, but the choice belongs to the caller: a pressed card goes
 * out through onSelect and comes back as value. The items are filtered on each render, shortened
 * to a varied first few, and handed to TemplateCards. Because a form lies around it, its own
 * buttons have the type button and Enter in the search field is held back.
 */
import '#client/templates/shared/templates.css'
import { useRef, useState } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { findTemplates, mixTemplates } from '#client/templates/findTemplates.ts'
import { TemplateCards } from '#client/templates/TemplateCards.tsx'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { catalogueItems, type TemplateItem, type TemplateKind } from '#common/templates/catalogue.ts'

/**
 * Loaded when the details of a chosen template first show, so that a form in which nobody picks
 * one does without that code.
 */
const TemplatePreview = lazyPage(() => import('#client/templates/shared/TemplatePreview.tsx'), 'TemplatePreview')

/**
 * How many cards show before anybody searches or asks for all.
 */
const FIRST_CARDS = 6

interface TemplateCenterProps {
  /** What is to be made. */
  kind: TemplateKind
  /** The templates among which people choose, if not the built-in ones. */
  items?: readonly TemplateItem[]
  /** The id of the chosen one. */
  value?: string
  /**
   * The caller has to pass the chosen id back as value, or neither the mark on the card nor the
   * details will appear.
   */
  onSelect: (item: TemplateItem) => void
  /** Where people can go on without a template. */
  onClear?: () => void
  /** False where something else already shows what comes of the chosen one. */
  showDetails?: boolean
  /** What they have chosen is being used already. */
  disabled?: boolean
}

/** Lets people choose a template within a form. */
export function TemplateCenter(props: TemplateCenterProps) {
  const { kind, value, onSelect, onClear, showDetails = true, disabled } = props
  const t = useText()
  const { language } = useLanguage()
  const [search, setSearch] = useState('')
  // Nothing here sets it back, so after Show all the whole list stays open, also once a search has
  // been cleared.
  const [showsAll, setShowsAll] = useState(false)
  const details = useRef<HTMLElement>(null)
  const center = useRef<HTMLElement>(null)

  // An empty array from the caller counts as a choice of templates and stays empty. The built-in
  // ones step in just when items is left out.
  const items = props.items ?? catalogueItems(kind, language)
  const found = findTemplates(items, { search }, language)
  // Mixing comes before cutting, so that the first six differ in their kind of work. With 27
  // found, six show and the button below offers all 27. Once something is typed, all matches show
  // in their own order. Spaces alone do not count as a search.
  const shown = showsAll || search.trim() ? found : mixTemplates(found).slice(0, FIRST_CARDS)
  // Sought among the matches, so a search that leaves the chosen template out also closes its
  // details, while the caller's value stays as it was.
  const chosen = found.find(({ id }) => id === value)

  function select(item: TemplateItem) {
    onSelect(item)
    // The details are not in the page until the caller has passed the new value back and React has
    // drawn it, so the focus waits for the next frame. If there are still none by then, nothing
    // happens.
    if (showDetails) requestAnimationFrame(() => details.current?.focus())
  }
  const backToCards = () =>
    center.current?.querySelector<HTMLElement>('.template-card[aria-pressed="true"], .template-card')?.focus()

  return (
    <section ref={center} aria-label={t('Template Center')} className="template-center">
      <header>
        <RiridaTemplates size={16} />
        <h3>{t('Template Center')}</h3>
        {value && onClear && (
          <Button type="button" variant="ghost" size="sm" onClick={onClear}>
            {t('Remove template')}
          </Button>
        )}
      </header>
      <RiridaSearchInput
        aria-label={t('Search templates')}
        placeholder={t('Search templates')}
        value={search}
        onChange={event => setSearch(event.target.value)}
        onKeyDown={event => event.key === 'Enter' && event.preventDefault()} // the form around it is not finished
      />
      {showDetails && chosen && (
        <section ref={details} tabIndex={-1} aria-label={chosen.name} className="template-details">
          <LateContent name={chosen.id} waiting={<div className="template-cover" />}>
            <TemplatePreview item={chosen} />
          </LateContent>
          <Button type="button" variant="ghost" size="sm" onClick={backToCards}>
            {t('Browse templates')}
          </Button>
        </section>
      )}
      <TemplateCards label={t('Templates')} items={shown} value={value} onSelect={select} disabled={disabled} />
      {!shown.length && (
        <>
          <output>{t('No matching templates')}</output>
          <Button type="button" variant="ghost" size="sm" onClick={() => setSearch('')}>
            {t('Clear filters')}
          </Button>
        </>
      )}
      {shown.length < found.length && (
        <Button type="button" variant="ghost" size="sm" onClick={() => setShowsAll(true)}>
          {t('Show all ({0})', found.length)}
        </Button>
      )}
    </section>
  )
}
