/*
 * Shows an icon and its colour in a field, and opens a popover to change either. The selection
 * belongs to the parent: a click on an icon or a colour is reported at once, and the new look
 * comes back through the props. Names and search come from a catalogue that may not be there yet,
 * so the field and the grid each have a state without it. The search text lives in the grid, so
 * typing does not draw the field again.
 */
import './IconColorPicker.css'
import './swatches.css'
import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactNode,
  useDeferredValue,
  useId,
  useRef,
  useState,
} from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { ENTITY_COLOR_PALETTE } from '#client/ui/icons/entities/entityColors.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { colorName } from '#client/ui/pickers/colorName.ts'
import { useText } from '#client/ui/pickers/copy.ts'
import { gridKeys } from '#client/ui/pickers/gridKeys.ts'
import { useIconCatalogue } from '#client/ui/pickers/useIconCatalogue.ts'
import { scopedAccentVariables } from '#client/ui/theme/colorSchemes.ts'

interface IconColorPickerProps {
  onIconChange: (name: string) => void
  onColorChange: (color: string) => void
  selectedIcon?: string
  selectedColor?: string
  /** Instead of the colour's name and the icon's. */
  selectedColorLabel?: string
  selectedIconLabel?: string
  /** Shows what is being given its look, instead of a tile with the icon. */
  preview?: ReactNode
  /** What it is: a space, a channel. */
  entityLabel?: string
  /** Keeps the colours of the page, instead of taking on the selected one. */
  inheritWorkspaceTheme?: boolean
}

/** A field that shows an icon with its colour, and opens a choice of both. */
export function IconColorPicker({
  selectedIcon = 'WorkspacesOutline',
  selectedColor = '#6D4AFF',
  selectedColorLabel,
  selectedIconLabel,
  preview,
  entityLabel,
  inheritWorkspaceTheme = false,
  onIconChange,
  onColorChange,
}: IconColorPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  const catalogue = useIconCatalogue()
  // Serves twice: as the id of the label that names the popover, and as the name that joins the
  // colour radios into one group. As useId differs for each picker, two of them on a page do not
  // uncheck each other's radios.
  const labelId = useId()
  const entity = entityLabel ?? t('Space')
  const colorLabel = selectedColorLabel ?? colorName(selectedColor, t)
  // These variables go on both the field and the popover content, so that the two agree on the
  // accent. With inheritWorkspaceTheme there are none, and the surrounding values apply.
  const accent = (inheritWorkspaceTheme ? undefined : scopedAccentVariables(selectedColor)) as CSSProperties
  const picture = preview ?? (
    <span className="icon-color-tile" style={{ background: selectedColor }}>
      <NamedIcon name={selectedIcon} fallback="LayoutGrid" size={18} />
    </span>
  )

  /** On a phone the keyboard would cover the icons at once. */
  const keepKeyboardDown = (event: Event) => {
    // Applies only with a preview and a coarse pointer; otherwise the popover focuses as usual.
    // Cancelling the event alone would leave the focus outside, so it goes to the event's target
    // instead of the search field, and without scrolling the page.
    if (!preview || !matchMedia('(pointer:coarse)').matches) return
    event.preventDefault()
    ;(event.target as HTMLElement).focus({ preventScroll: true })
  }
  // Until the catalogue is there, a no-break space stands for the icon's name, so that the line
  // keeps its height. Colours are compared in lower case, which lets a selected '#6d4aff' match a
  // palette entry written '#6D4AFF'.
  return (
    <div className="icon-color-picker" style={accent}>
      <span id={labelId} className="rd-label">
        {t('Icon & color')}
      </span>
      <Popover>
        <PopoverTrigger>
          <button type="button" className="rd-field">
            <span className="sr-only">{t('Choose {0} icon and color', entity)}</span>
            {picture}
            <span className="icon-color-words">
              <span>{selectedIconLabel ?? catalogue?.iconLabel(selectedIcon, language) ?? '\u00a0'}</span>
              <small aria-hidden>{t('Choose an icon and color')}</small>
            </span>
            <i className="icon-color-dot" style={{ background: selectedColor }}>
              <span className="sr-only">{t('Selected color {0}', colorLabel)}</span>
            </i>
            <ChevronDownGlyph />
          </button>
        </PopoverTrigger>
        <PopoverContent
          sideOffset={8}
          collisionPadding={8}
          className="icon-color-content"
          style={accent}
          aria-labelledby={labelId}
          data-chat-picker={preview ? 'true' : undefined}
          onOpenAutoFocus={keepKeyboardDown}
          onWheel={event => event.stopPropagation()}
        >
          <div className="icon-color-head">
            {picture}
            <span className="icon-color-words">
              <b>{t('Icon & color')}</b>
              <small>{t('Personalize this {0}', entity)}</small>
            </span>
          </div>
          <IconGrid selected={selectedIcon} entity={entity} onChoose={onIconChange} />
          <div className="icon-color-title">
            <b>{t('Color')}</b>
            <small>{colorLabel}</small>
          </div>
          <div role="radiogroup" aria-label={t('{0} color', entity)} className="icon-color-swatches">
            {ENTITY_COLOR_PALETTE.map(color => (
              <label key={color} data-tooltip={color} className="color-swatch" style={{ background: color }}>
                <input
                  type="radio"
                  name={labelId}
                  aria-label={t('Use color {0}', colorName(color, t))}
                  checked={color.toLowerCase() === selectedColor.toLowerCase()}
                  onChange={() => onColorChange(color)}
                />
                <CheckGlyph />
              </label>
            ))}
          </div>
        </PopoverContent>
      </Popover>
    </div>
  )
}

interface IconGridProps {
  selected: string
  entity: string
  onChoose: (name: string) => void
}

function IconGrid({ selected, entity, onChoose }: IconGridProps) {
  const t = useText()
  const { language } = useLanguage()
  const isReady = useDeferredValue(true, false) // the popover answers at once, and its many icons follow
  const loaded = useIconCatalogue()
  // Stays undefined until the deferred render has come and the catalogue is loaded, whichever is
  // later. Meanwhile the list of names is empty and the grid is marked busy, and the message that
  // nothing was found is held back.
  const catalogue = isReady ? loaded : undefined
  const [query, setQuery] = useState('')
  const grid = useRef<HTMLDivElement>(null)

  const { iconLabel, iconMeta, iconPickerEntries = [], searchIcons } = catalogue ?? {}
  // Two names count as the same icon if they lead to the same meta object, so an alias of the
  // selected name is marked too. The first test for meta matters: two names without any would both
  // give undefined and seem equal.
  const isSelected = (name: string) =>
    name === selected || (!!iconMeta?.(name) && iconMeta(name) === iconMeta(selected))
  // A selected icon that the usual entries lack, even under an alias, is put in front of them, so
  // that it can still be seen and found. With an empty selection nothing is added, as that would
  // make an entry without a name.
  const isOffered = !selected || iconPickerEntries.some(isSelected)
  const names = searchIcons?.(isOffered ? iconPickerEntries : [selected, ...iconPickerEntries], query) ?? []
  // The one option that the Tab key reaches: the selected icon if the search still shows it, else
  // the first result. All others get tabIndex -1, so Tab does not walk through the whole grid.
  const first = names.find(isSelected) ?? names[0]

  // Leads from the search field into the grid, to the option that has tabindex 0. If the search
  // found nothing there is no such option, and the focus stays in the field.
  const enterGrid = (event: KeyboardEvent) => {
    if (event.key !== 'ArrowDown') return
    event.preventDefault()
    grid.current?.querySelector<HTMLElement>('[tabindex="0"]')?.focus()
  }
  return (
    <>
      <RiridaSearchInput
        value={query}
        onChange={event => setQuery(event.target.value)}
        onKeyDown={enterGrid}
        placeholder={t('Search icons...')}
        aria-label={t('Search {0} icons', entity)}
      />
      <div
        ref={grid}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a select shows no drawings
        role="listbox"
        tabIndex={-1}
        aria-label={t('{0} icons', entity)}
        aria-busy={!catalogue}
        className="icon-color-grid"
        onKeyDown={gridKeys}
      >
        {names.map(name => {
          // The assertion holds because names has entries only when searchIcons was there, and
          // iconLabel comes from the same catalogue.
          const label = iconLabel!(name, language)
          return (
            <button
              key={name}
              type="button"
              // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- as above
              role="option"
              tabIndex={name === first ? 0 : -1}
              aria-selected={isSelected(name)}
              aria-label={t('Use {0} icon', label)}
              data-tooltip={label}
              className={classNames('icon-color-option', isSelected(name) && 'is-selected')}
              onClick={() => onChoose(name)}
            >
              <NamedIcon name={name} size={20} />
              {isSelected(name) && <CheckGlyph className="icon-color-mark" />}
            </button>
          )
        })}
        {catalogue && names.length === 0 && <p className="icon-color-empty">{t('No icons found')}</p>}
      </div>
    </>
  )
}
