import '#client/automations/shared/Words.css'
import '#client/ui/kit/Field.css'
import '#client/ui/kit/Select.css'
import { type PointerEvent, type ReactNode, useRef, useState } from 'react'
import { useText } from '#client/automations/shared/copy.ts'
import { findOption } from '#client/automations/shared/findOption.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Command, CommandGroup, CommandInput, CommandItem, CommandList } from '#client/ui/command/Command.tsx'
import { foldText } from '#client/ui/command/searchText.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph, ChevronDownGlyph, ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { groupBy } from '#common/core/groupBy.ts'
import { directionOf } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export interface AutomationOption {
  value: string | number
  label: string
  group?: string
  /** How people call the group. */
  groupLabel?: string
  description?: string
  /** Of a dot, where there is no icon. */
  color?: string | null
  /** Has an icon, where the value has none. */
  category?: string
  /** Why this person can not choose it. */
  locked?: string
  /** What was deleted since, and is called like this now. */
  replaces?: readonly string[]
}

type Value = string | number | readonly string[]

interface AutomationChoiceProps<Chosen extends Value> {
  /** A list where several can be chosen. */
  value: Chosen
  options: readonly AutomationOption[]
  onChange: (value: Chosen extends readonly string[] ? string[] : string) => void
  placeholder?: string
  label?: string
  icons?: Readonly<Record<string, RiridaIcon | undefined>>
  disabled?: boolean
  /** Stands on the button instead of what is chosen. */
  triggerContent?: ReactNode
  /** `word` reads on in a sentence, and `add` is a small button that adds something. */
  look?: 'field' | 'word' | 'add' | 'fact'
  /** The values that most people look for. They come first, and the groups stay closed until somebody opens one or searches. */
  usual?: readonly string[]
  className?: string
}

const textOf = ({ label, groupLabel, group, description, value }: AutomationOption) =>
  foldText([label, groupLabel ?? group, description, value].join(' '))

const groupOf = ({ group, groupLabel }: AutomationOption) => groupLabel ?? group ?? ''

/** One of some options, or several, found by any of their words. */
export function AutomationChoice<Chosen extends Value>(props: AutomationChoiceProps<Chosen>) {
  const { value, options, placeholder, label, disabled, triggerContent, look = 'field', className } = props
  const t = useText()
  const { language } = useLanguage()
  const field = useFormField()
  const [isOpen, setIsOpen] = useState(false)
  const [search, setSearch] = useState('')
  const [openGroup, setOpenGroup] = useState<string>()
  const input = useRef<HTMLInputElement>(null)
  const wasTouched = useRef(false)
  const hasAdded = useRef(false)

  const several = Array.isArray(value) ? (value as readonly string[]) : undefined
  const change = props.onChange as (value: string | string[]) => void
  const one = several ? undefined : findOption(options, String(value))
  const isChosen = (option: AutomationOption) => (several ? several.includes(String(option.value)) : option === one)
  const chosen = options.filter(isChosen)
  const summary =
    chosen.length > 1 ? t('{0} selected', formatNumber(chosen.length, language)) : (chosen[0]?.label ?? '')

  function open(next: boolean) {
    setIsOpen(next)
    setSearch('')
    setOpenGroup(undefined)
  }
  const focusSearch = () => requestAnimationFrame(() => input.current?.focus({ preventScroll: true }))
  function choose(option: AutomationOption) {
    const key = String(option.value)
    if (several) change(several.includes(key) ? several.filter(other => other !== key) : [...several, key])
    else change(key)
    hasAdded.current = look === 'add'
    if (several) setSearch('')
    else open(false)
  }

  const name = [label, summary].filter(Boolean).join(' · ')
  return (
    <Popover open={isOpen && !disabled} onOpenChange={open}>
      <PopoverTrigger>
        <button
          type="button"
          disabled={disabled}
          {...field}
          aria-label={name || placeholder}
          title={look === 'word' ? undefined : label}
          className={classNames(looks[look], look === 'word' && !summary && !triggerContent && 'is-blank', className)}
          onPointerDown={(event: PointerEvent) => (wasTouched.current = event.pointerType !== 'mouse')}
          onKeyDown={() => (wasTouched.current = false)}
        >
          {triggerContent ?? (
            <span className="truncate">{(several && summary && look === 'field' ? name : summary) || placeholder}</span>
          )}
          {look === 'field' && <ChevronDownGlyph className="rd-select-arrow ms-auto" />}
        </button>
      </PopoverTrigger>
      <PopoverContent
        dir={directionOf(language)}
        aria-label={label ?? placeholder ?? t('Search options')}
        className="automation-options"
        onOpenAutoFocus={event => {
          event.preventDefault()
          if (!wasTouched.current) focusSearch()
        }}
        onCloseAutoFocus={event => {
          if (hasAdded.current) event.preventDefault() // it goes to what has been added
          hasAdded.current = false
        }}
      >
        <Command loop shouldFilter={false} defaultValue={chosen[0] && String(chosen[0].value)}>
          <CommandInput ref={input} placeholder={t('Search options')} value={search} onValueChange={setSearch} />
          <CommandList label={label ?? placeholder ?? t('Search options')}>
            <Options
              {...props}
              search={search}
              openGroup={openGroup}
              onOpenGroup={group => {
                setOpenGroup(group)
                focusSearch()
              }}
              isChosen={isChosen}
              isMultiple={!!several}
              onChoose={choose}
            />
          </CommandList>
        </Command>
        {several && (
          <div className="automation-options-foot">
            <Button
              type="button"
              variant="ghost"
              size="sm"
              disabled={!several.length}
              onClick={() => {
                change([])
                setSearch('')
              }}
            >
              {t('Clear')}
            </Button>
            <Button type="button" variant="ghost" size="sm" onClick={() => open(false)}>
              {t('Close')}
            </Button>
          </div>
        )}
      </PopoverContent>
    </Popover>
  )
}

const looks = {
  field: 'rd-field rd-select-trigger',
  word: 'automation-word',
  add: 'automation-add',
  fact: 'automation-fact',
}

interface OptionsProps extends Pick<AutomationChoiceProps<never>, 'options' | 'icons' | 'usual'> {
  search: string
  openGroup: string | undefined
  onOpenGroup: (group: string | undefined) => void
  isChosen: (option: AutomationOption) => boolean
  isMultiple: boolean
  onChoose: (option: AutomationOption) => void
}

function Options({ options, icons, usual, search, openGroup, onOpenGroup, ...choosing }: OptionsProps) {
  const t = useText()
  const { language } = useLanguage()
  const words = foldText(search).split(' ').filter(Boolean)
  const found = words.length
    ? options.filter(option => {
        const text = textOf(option)
        return words.every(word => text.includes(word))
      })
    : options
  const row = (option: AutomationOption) => <OptionRow key={option.value} {...{ option, icons, ...choosing }} />
  const free = found.filter(({ locked }) => !locked)
  const groups = groupBy(free, groupOf)
  const locked = found.filter(option => option.locked)
  if (!found.length) return <p className="rd-command-empty">{t('No matching options')}</p>
  if (usual && !words.length && openGroup === undefined)
    return (
      <>
        <CommandGroup heading={t('Often used')}>
          {usual.flatMap(value => free.filter(option => option.value === value)).map(row)}
        </CommandGroup>
        <CommandGroup>
          {[...groups].map(([group, members]) => {
            const Icon = icons?.[members[0]!.group ?? '']
            return (
              <CommandItem key={group} value={`group:${group}`} onSelect={() => onOpenGroup(group)}>
                {Icon && <Icon size={16} />}
                <span className="truncate">{group}</span>
                <span className="automation-option-end">
                  {formatNumber(members.length, language)}
                  <ChevronRightGlyph className="rtl:-scale-x-100" />
                </span>
              </CommandItem>
            )
          })}
        </CommandGroup>
        {locked.length > 0 && <CommandGroup>{locked.map(row)}</CommandGroup>}
      </>
    )
  if (usual && !words.length)
    return (
      <CommandGroup>
        <CommandItem value="back" onSelect={() => onOpenGroup(undefined)}>
          <ChevronRightGlyph className="ltr:-scale-x-100" />
          <span className="truncate">{openGroup}</span>
        </CommandItem>
        {groups.get(openGroup!)?.map(row)}
      </CommandGroup>
    )
  return (
    <>
      {[...groups].map(([group, members]) => (
        <CommandGroup key={group} heading={group || undefined}>
          {members.map(row)}
        </CommandGroup>
      ))}
      {locked.length > 0 && <CommandGroup>{locked.map(row)}</CommandGroup>}
    </>
  )
}

interface OptionRowProps extends Pick<OptionsProps, 'icons' | 'isChosen' | 'isMultiple' | 'onChoose'> {
  option: AutomationOption
}

function OptionRow({ option, icons, isChosen, isMultiple, onChoose }: OptionRowProps) {
  const t = useText()
  const { value, label, description, color, category, locked } = option
  const Icon = locked ? RiridaLock : (icons?.[value] ?? icons?.[category ?? ''])
  const isSelected = isChosen(option)
  return (
    <CommandItem value={String(value)} disabled={!!locked} onSelect={() => onChoose(option)}>
      {Icon ? (
        <Icon size={16} color={(!locked && color) || undefined} />
      ) : (
        color && <i className="automation-option-dot" style={{ background: color }} />
      )}
      <span className="automation-option-words">
        <bdi>{label}</bdi>
        {(locked ?? description) && <small>{locked ?? description}</small>}
      </span>
      {isSelected && <CheckGlyph className="automation-option-tick" />}
      {isSelected && isMultiple && <span className="sr-only">{t('Selected')}</span>}
    </CommandItem>
  )
}
