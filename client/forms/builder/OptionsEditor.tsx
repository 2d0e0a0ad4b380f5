import '#client/ui/kit/Field.css'
import { useRef } from 'react'
import { flushSync } from 'react-dom'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { optionName } from '#client/forms/builder/editForm.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { FormElement } from '#common/forms/schema.ts'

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

  function add(at: number) {
    flushSync(() => onChange(options.toSpliced(at, 0, optionName(options.length + 1, formLanguage))))
    box.current!.querySelectorAll('input')[at]?.select()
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
              maxLength={500}
              onChange={({ target }) => onChange(options.with(at, target.value))}
              onFocus={() => (before.current = option)}
              onBlur={() => option !== before.current && onRename(before.current, option)}
              onKeyDown={event => {
                if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
                event.preventDefault()
                add(at + 1)
              }}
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
