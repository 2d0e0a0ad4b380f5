/*
 * Offers icons in a searchable list behind a button that shows the current one. The chosen name
 * belongs to the parent; the outer component keeps only whether the popover is open, and the inner
 * list keeps the search text. A choice runs from the list through one function that reports it and
 * closes the popover. An empty text stands for no icon throughout, both in what is reported and in
 * what is compared.
 */
import './IconSelect.css'
import { useDeferredValue, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
} from '#client/ui/command/Command.tsx'
import { foldText } from '#client/ui/command/searchText.ts'
import { NamedIcon } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaStatusOff } from '#client/ui/icons/RiridaStatusOff.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { useText } from '#client/ui/pickers/copy.ts'
import { useIconCatalogue } from '#client/ui/pickers/useIconCatalogue.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface IconSelectProps {
  /** The name of the icon, or nothing. */
  value: string | null | undefined
  /** Gets an empty text for "No icon". */
  onChange: (name: string) => void
  placeholder?: string
  ariaLabel?: string
  triggerClassName?: string
  contentClassName?: string
  disabled?: boolean
  /** Offers to have no icon. A value of "Circle" then means none too. */
  allowNone?: boolean
  noneLabel?: string
  noneDescription?: string
  excludeIcons?: readonly string[]
  /** From which icons to choose, if not from the usual ones. */
  iconNames?: readonly string[]
}

/** A button that shows an icon, and a list to search for another. */
export function IconSelect({
  value,
  onChange,
  placeholder,
  ariaLabel,
  triggerClassName,
  contentClassName,
  disabled = false,
  allowNone = false,
  noneLabel,
  ...choice
}: IconSelectProps) {
  const t = useText()
  const { language } = useLanguage()
  const catalogue = useIconCatalogue()
  const [isOpen, setIsOpen] = useState(false)
  // Brings all forms of "nothing" to an empty text. With allowNone, null, '' and 'Circle' all
  // become ''; without it 'Circle' stays an ordinary icon.
  const selected = value && !(allowNone && value === 'Circle') ? value : ''
  const none = noneLabel ?? t('No icon')
  const choose = (name: string) => {
    onChange(name)
    setIsOpen(false)
  }
  // An empty selection shows the label for none if that may be chosen, and otherwise the
  // placeholder. The drawing does not wait for the catalogue, but the name beside it stays blank
  // until that is loaded.
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Button
          type="button"
          variant="outline"
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role, jsx-a11y/role-has-required-aria-props -- a select shows no drawings, and the popover adds aria-controls
          role="combobox"
          aria-haspopup="listbox"
          aria-expanded={isOpen}
          aria-label={ariaLabel ?? t('Select icon')}
          disabled={disabled}
          className={classNames('icon-select-trigger', triggerClassName)}
        >
          {selected ? <NamedIcon name={selected} size={16} /> : allowNone && <RiridaStatusOff size={16} />}
          <span className="truncate">
            {selected ? catalogue?.iconLabel(selected, language) : allowNone ? none : (placeholder ?? t('Select icon'))}
          </span>
          <ChevronDownGlyph className="icon-select-arrow" />
        </Button>
      </PopoverTrigger>
      <PopoverContent
        sideOffset={8}
        collisionPadding={12}
        aria-label={ariaLabel ?? t('Select icon')}
        className={classNames('icon-select-content', contentClassName)}
        onWheel={event => event.stopPropagation()}
      >
        <IconList selected={selected} onChoose={choose} none={allowNone ? none : undefined} {...choice} />
      </PopoverContent>
    </Popover>
  )
}

/** Words by which people look for "no icon": in the states of work, a ring with the progress stands in its place. */
const noneWords = 'no icon none progress ring percentage بدون آیکن درصد پیشرفت حلقه simge yok ilerleme yüzde halka'

interface IconListProps extends Pick<IconSelectProps, 'noneDescription' | 'excludeIcons' | 'iconNames'> {
  selected: string
  onChoose: (name: string) => void
  /**
   * Carries both the label and the permission: undefined means that having no icon is not offered.
   */
  none: string | undefined
}

function IconList({ selected, onChoose, none, noneDescription = '', excludeIcons, iconNames }: IconListProps) {
  const t = useText()
  const { language } = useLanguage()
  const catalogue = useIconCatalogue()
  const [query, setQuery] = useState('')
  const isReady = useDeferredValue(true, false) // the popover answers at once, and its many icons follow
  // Must stay below the hooks, since React needs the same ones in each render. It also keeps
  // Command from mounting before there are names, from which its default value is worked out.
  if (!catalogue || !isReady) return <div className="icon-select-waiting" aria-busy />

  const { iconLabel, iconMeta, groupIcons, searchIcons } = catalogue
  const names = iconNames ?? catalogue.PRODUCT_ICON_NAMES
  const found = searchIcons(names, query, excludeIcons)
  // Groups appear only while the search is blank and when each name has meta; a single name
  // without it makes the whole list flat. The length is tested because every() is true for an
  // empty list. During a search the results keep the order that searchIcons gives.
  const isGrouped = !query.trim() && names.length > 0 && names.every(iconMeta)
  // Label, description and extra words are folded in the same way as the search, so that both
  // sides can be compared. If none is undefined, its text here does no harm, because the next test
  // fails first.
  const noneText = foldText(`${none} ${noneDescription} ${noneWords}`)
  // Each word of the search must occur somewhere in that text, in any order and also as part of a
  // word: "ring none" shows the entry, "ring rocket" does not. An empty search splits into one
  // empty word, which every text includes, so the entry is shown.
  const showsNone =
    none !== undefined &&
    foldText(query)
      .split(' ')
      .every(word => noneText.includes(word))

  // Names that share a meta object are the same icon, so an alias is marked as well. Names without
  // meta match only by their text, as two undefined results must not count as equal.
  const isSelected = (name: string) => name === selected || (!!iconMeta(name) && iconMeta(name) === iconMeta(selected))

  // Used for both the grouped and the flat list, so the entries look and act alike in each. The
  // name is also the item's value, by which the default value below finds it.
  const option = (name: string) => {
    const meta = iconMeta(name)
    return (
      <CommandItem key={name} value={name} onSelect={() => onChoose(name)}>
        <NamedIcon name={name} size={20} />
        <span className="icon-select-words">
          <span>{iconLabel(name, language)}</span>
          {meta && <small>{pickLanguageText(language, ...meta.description)}</small>}
        </span>
        {isSelected(name) && <CheckGlyph className="rd-menu-mark" />}
      </CommandItem>
    )
  }
  // The names were already filtered by searchIcons, hence shouldFilter is off; a second filter
  // could drop results found by other words than the name. The list starts at the selected icon,
  // or else at the entry for none if that is shown.
  return (
    <Command
      shouldFilter={false}
      defaultValue={names.find(isSelected) ?? (showsNone ? 'none' : undefined)}
      label={t('Search icons')}
    >
      <CommandInput
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- it takes the focus that the popover was opened with
        autoFocus
        value={query}
        onValueChange={setQuery}
        placeholder={t('Search by name or shape…')}
        aria-label={t('Search icons')}
      />
      <CommandList className="icon-select-list" label={t('Select icon')}>
        <CommandEmpty>{t('No icons found. Try another name or shape.')}</CommandEmpty>
        {showsNone && (
          <CommandItem value="none" onSelect={() => onChoose('')}>
            <RiridaStatusOff size={20} />
            <span className="icon-select-words">
              <span>{none}</span>
              {noneDescription && <small>{noneDescription}</small>}
            </span>
            {!selected && <CheckGlyph className="rd-menu-mark" />}
          </CommandItem>
        )}
        {isGrouped
          ? groupIcons(found, language).map(group => (
              <CommandGroup key={group.id} heading={group.label}>
                {group.names.map(option)}
              </CommandGroup>
            ))
          : found.map(option)}
      </CommandList>
    </Command>
  )
}
