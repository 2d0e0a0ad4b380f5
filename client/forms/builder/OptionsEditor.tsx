import '#client/ui/kit/Field.css'
import { type ClipboardEvent, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { optionName } from '#client/forms/builder/editForm.ts'
import { readLines } from '#client/ui/editors/readLines.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { FormElement } from '#common/forms/schema.ts'

const MOST_LETTERS = 500

interface OptionsEditorProps {
  field: FormElement
  onChange: (options: string[]) => void
  /** Somebody has gone on to something else after calling an option by another name. */
  onRename: (from: string, to: string) => void
}

/** One line for each option. Enter begins the next one. */
export function OptionsEditor({ field: { options = [], alignment }, onChange, onRename }: OptionsEditorProps) {
  const t = useText()
  const { language } = useLanguage()
  const box = useRef<HTMLDivElement>(null)
  const before = useRef('')
  const formLanguage = language === 'en' && alignment === 'right' ? 'fa' : language

  /** Of these nobody has said yet what they are: they make room for those that somebody names. */
  const findUnnamed = () => new Set(options.map((_, at) => optionName(at + 1, formLanguage)))

  function select(at: number) {
    const line = box.current!.querySelectorAll('input')[at]
    line?.focus()
    line?.select()
  }
  function add(at: number) {
    flushSync(() => onChange(options.toSpliced(at, 0, optionName(options.length + 1, formLanguage))))
    select(at)
  }
  /** A whole list comes at once. */
  function paste(event: ClipboardEvent<HTMLInputElement>, at: number) {
    const names = readLines(event.clipboardData.getData('text/plain')).map(name => name.slice(0, MOST_LETTERS))
    if (names.length < 2) return
    event.preventDefault()
    const { selectionStart, selectionEnd, value } = event.currentTarget
    const isReplaced = selectionStart === 0 && selectionEnd === value.length
    const unnamed = findUnnamed()
    const all = options.flatMap((option, place) => {
      if (place === at) return isReplaced ? names : [option, ...names]
      return unnamed.has(option) ? [] : option
    })
    const next = [...new Set(all)]
    flushSync(() => onChange(next))
    select(next.indexOf(names.at(-1)!)) // Enter goes on behind them
  }
  return (
    <section>
      <div className="rd-label">{t('Options')}</div>
      <div ref={box} className="builder-options">
        {options.map((option, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- an option is nothing but its text, which changes
          <div key={at} className="builder-option">
            <input
              dir="auto"
              aria-label={optionName(at + 1, language)}
              value={option}
              maxLength={MOST_LETTERS}
              onChange={({ target }) => onChange(options.with(at, target.value))}
              onFocus={() => (before.current = option)}
              onBlur={() => option !== before.current && onRename(before.current, option)}
              onKeyDown={event => {
                if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
                event.preventDefault()
                if (findUnnamed().has(options[at + 1] ?? '')) select(at + 1)
                else add(at + 1)
              }}
              onPaste={event => paste(event, at)}
            />
            <RiridaIconButton label={t('Remove option')} onClick={() => onChange(options.toSpliced(at, 1))}>
              <CloseGlyph />
            </RiridaIconButton>
          </div>
        ))}
        <button type="button" className="builder-option" onClick={() => add(options.length)}>
          <RiridaPlus size={16} aria-hidden /> {t('Add option')}
        </button>
      </div>
    </section>
  )
}
