import { DragDropContext } from '@hello-pangea/dnd'
import { type ClipboardEvent, type KeyboardEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useText } from '#client/crm/properties/copy.ts'
import { defaultAmong } from '#client/crm/properties/editor/defaultAmong.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { SortableCard, SortableCards } from '#client/ui/kit/SortableCards.tsx'
import { categoryPath } from '#common/crm/properties/categoryPath.ts'

const MOST_OPTIONS = 500
/** Radix knows no item without a value. */
const ROOT = '*'

/** The texts from which people choose, one a line. Of categories, also in which other one each lies. */
export function OptionsEditor({ form, change }: PropertyPartProps) {
  const t = useText()
  const { options, categoryParents, catalogRole, defaultValue } = form
  const isCategory = catalogRole === 'CATEGORY'
  const shown = options.length ? options : ['']
  /** What the option was called in which somebody writes, and in which category each one lay then. */
  const from = useRef({ name: '', parents: categoryParents })
  const beginWith = (name: string) => {
    from.current = { name, parents: categoryParents }
  }

  function set(next: string[]) {
    change({ options: next })
  }
  function rename(at: number, name: string) {
    const { name: before, parents } = from.current
    const others = shown.filter((_, place) => place !== at)
    // Its subcategories go along. On the way to a name somebody may write that of another category, which keeps its own.
    const isSameOne = before && name.trim() && !others.includes(before) && !others.includes(name)
    const follow = (option: string) => (isSameOne && option === before.trim() ? name.trim() : option)
    const moved = Object.entries(parents ?? {}).map(([option, parent]) => [follow(option), follow(parent)])
    change({
      options: shown.map((each, place) => (place === at ? name : each)),
      ...(isCategory && parents && { categoryParents: Object.fromEntries(moved) as Record<string, string> }),
    })
  }
  function add(at: number, names: readonly string[]) {
    if (shown.length + names.length <= MOST_OPTIONS) set(shown.toSpliced(at, 0, ...names))
  }
  function move(from: number, to: number) {
    const next = shown.filter((_, at) => at !== from)
    next.splice(to, 0, shown[from]!)
    set(next)
  }
  /** At once, or what somebody types on goes into the line before. */
  const focusLine = (from: HTMLElement, at: number) => {
    const list = from.closest('fieldset')
    flushSync(() => {}) // draws the line that was just added
    list?.querySelectorAll<HTMLInputElement>('input[data-option]')[at]?.focus()
  }
  function follow(event: KeyboardEvent<HTMLInputElement>, at: number) {
    if (event.nativeEvent.isComposing) return
    if (event.key === 'Enter') {
      event.preventDefault()
      if (shown[at]!.trim()) add(at + 1, [''])
      focusLine(event.currentTarget, at + 1)
    }
    if (event.key === 'Backspace' && !shown[at] && shown.length > 1) {
      event.preventDefault()
      set(shown.filter((_, place) => place !== at))
      if (!at) beginWith(shown[1]!) // the next one moves up to where somebody is
      focusLine(event.currentTarget, Math.max(at - 1, 0))
    }
  }
  /** A whole list comes at once. */
  function paste(event: ClipboardEvent<HTMLInputElement>, at: number) {
    const lines = event.clipboardData.getData('text').split(/\r?\n/)
    const names = [...new Set(lines.map(line => line.trim().slice(0, 200)).filter(Boolean))]
    if (names.length < 2) return
    event.preventDefault()
    const rest = names.filter(name => !shown.includes(name))
    set(shown.toSpliced(at, shown[at] ? 0 : 1, ...rest).slice(0, MOST_OPTIONS))
  }
  const filled = options.filter(option => option.trim())
  return (
    <fieldset>
      <legend className="rd-label">{isCategory ? t('Category hierarchy') : t('Options')}</legend>
      {isCategory && (
        <p className="rd-hint">
          {t(
            'This field’s options are its categories. Choose each child’s parent. A new definition version never remaps saved values.',
          )}
        </p>
      )}
      <DragDropContext onDragEnd={({ source, destination }) => destination && move(source.index, destination.index)}>
        <SortableCards id="options" label={t('Options')}>
          {shown.map((option, at) => (
            <SortableCard key={at} id={String(at)} index={at} label={option} role={t('Option')}>
              <div className="flex items-center gap-sm">
                <RiridaGrip size={14} aria-hidden className="flex-none text-muted" />
                <Input
                  data-option
                  aria-label={t('Option {0}', at + 1)}
                  dir="auto"
                  maxLength={200}
                  className="min-w-0 flex-1"
                  value={option}
                  onChange={event => rename(at, event.target.value)}
                  onKeyDown={event => follow(event, at)}
                  onPaste={event => paste(event, at)}
                  onFocus={() => beginWith(option)}
                  onBlur={() => {
                    const renamed = { from: from.current.name, to: option }
                    if (defaultValue) change({ defaultValue: defaultAmong(options, defaultValue, renamed) })
                  }}
                />
                {isCategory && option.trim() && filled.length > 1 && (
                  <Select
                    value={filled.find(each => each.trim() === categoryParents?.[option.trim()]) ?? ROOT}
                    onValueChange={parent => {
                      const { [option.trim()]: _, ...others } = categoryParents ?? {}
                      change({
                        categoryParents: parent === ROOT ? others : { ...others, [option.trim()]: parent.trim() },
                      })
                    }}
                  >
                    <SelectTrigger aria-label={t('Parent: {0}', option)} className="w-[140px] flex-none">
                      <SelectValue />
                    </SelectTrigger>
                    <SelectContent>
                      <SelectItem value={ROOT}>{t('Root category')}</SelectItem>
                      {[...new Set(filled)]
                        .filter(each => each !== option)
                        .map(each => (
                          <SelectItem key={each} value={each}>
                            <bdi>{categoryPath({ categoryParents }, each)}</bdi>
                          </SelectItem>
                        ))}
                    </SelectContent>
                  </Select>
                )}
                <RiridaIconButton
                  label={t('Remove option “{0}”', option)}
                  disabled={shown.length === 1}
                  onClick={() => set(shown.filter((_, place) => place !== at))}
                >
                  <RiridaClose size={14} />
                </RiridaIconButton>
              </div>
            </SortableCard>
          ))}
        </SortableCards>
      </DragDropContext>
      <Button
        type="button"
        variant="ghost"
        size="sm"
        disabled={shown.length >= MOST_OPTIONS}
        onClick={event => {
          add(shown.length, [''])
          focusLine(event.currentTarget, shown.length)
        }}
      >
        <RiridaPlus size={14} />
        {t('Add option')}
      </Button>
    </fieldset>
  )
}
