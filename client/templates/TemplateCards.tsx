/*
 * Draws templates as a list of buttons, for two kinds of caller. TemplateCenter passes a value and
 * gets cards that act as toggles, while the gallery sets catalog and gets cards that open a
 * template. The component keeps no state of its own: a press hands the item to onSelect, and the
 * caller decides what is chosen and passes it back through value.
 */
import '#client/templates/shared/templates.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { TemplateCover } from '#client/templates/TemplateCover.tsx'
import { templateKey } from '#client/templates/templateIdentity.ts'
import { TemplateIdentityIcon } from '#client/templates/TemplateIdentityIcon.tsx'
import { describeTemplate, looksAs, TemplateKindIcon, templateKindLabel } from '#client/templates/templateKinds.ts'
import { CheckGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import type { TemplateItem } from '#common/templates/catalogue.ts'

interface TemplateCardsProps {
  /** What they are, for screen readers. */
  label: string
  /**
   * They show in the order given here, so sorting, filtering and shortening are up to the caller.
   * An empty array still leaves an empty list in the page.
   */
  items: readonly TemplateItem[]
  /** The id of the chosen one. */
  value?: string
  /**
   * Gets the whole item, not just its id, and is called again when the card that is already chosen
   * is pressed.
   */
  onSelect: (item: TemplateItem) => void
  /** A card opens its template, instead of being chosen. */
  catalog?: boolean
  /**
   * Disables the card buttons themselves. What below returns stands outside the button and stays
   * usable.
   */
  disabled?: boolean
  /** What else there is to say and do about one. */
  below?: (item: TemplateItem) => ReactNode
}

/** Templates as cards to press. */
export function TemplateCards({ label, items, value, onSelect, catalog, disabled, below }: TemplateCardsProps) {
  const t = useText()
  const { language } = useLanguage()
  // The class template-card is more than styling, since TemplateCenter looks cards up by it to
  // move the focus. The result of below comes after the button, not in it, because a button must
  // not contain other controls.
  return (
    <ul aria-label={label} className="template-cards">
      {items.map(item => {
        // Kind and id together, such as list/software-1, because a catalogue of several kinds may
        // use one id more than once. The tests read it from data-template-id.
        const key = templateKey(item)
        // Compares the bare id, unlike the key above, so value has to be an id without its kind.
        // Without a value no card is chosen.
        const isChosen = item.id === value
        // Catalogue cards say Preview whatever the value is. The word is hidden from screen
        // readers, which learn of the choice from aria-pressed instead.
        const action = catalog ? t('Preview') : isChosen ? t('Selected') : t('Select')
        return (
          <li key={key}>
            <button
              type="button"
              data-template-id={key}
              className="template-card"
              aria-pressed={catalog ? undefined : isChosen}
              disabled={disabled}
              onClick={() => onSelect(item)}
            >
              <span className="template-card-head">
                <TemplateIdentityIcon item={item} size={28} />
                <b>
                  <bdi>{item.name}</bdi>
                </b>
                {isChosen && !catalog && <CheckGlyph />}
              </span>
              <TemplateCover item={item} />
              <span className="template-card-foot">
                <TemplateKindIcon item={item} size={14} />
                {/* Whoever chooses within a form knows what it makes. */}
                {catalog ? describeTemplate(item, language) : templateKindLabel(looksAs(item), language)}
                <span aria-hidden>
                  {action}
                  <ChevronRightGlyph className="rtl:-scale-x-100" />
                </span>
              </span>
            </button>
            {below?.(item)}
          </li>
        )
      })}
    </ul>
  )
}
