import './FieldInputs.css'
import type { KeyboardEvent, ReactNode } from 'react'
import { toast } from '#client/ui/feedback/toast.ts'
import { useText } from '#client/ui/fields/copy.ts'
import { RiridaCopy } from '#client/ui/icons/RiridaCopy.ts'
import { CheckGlyph, CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

/** What somebody is writing, as whoever keeps it knows it: `useTaskText` for an open task. */
export interface Typing {
  text: string
  /** It differs from what is saved. */
  isTyped: boolean
  type: (text: string) => unknown
  save: () => unknown
  discard: () => unknown
}

interface TextFieldProps {
  name: string
  typing: Typing
  isLong?: boolean
  type?: 'text' | 'email' | 'tel' | 'url'
  /** Further things to do with the text while nobody changes it. */
  children?: ReactNode
}

/** A text that is changed where it stands. Leaving it or Enter saves, and Escape takes back what was typed. */
export function TextField({ name, typing, isLong, type = 'text', children }: TextFieldProps) {
  const t = useText()
  const { text, isTyped, save, discard } = typing
  const direction = text ? 'auto' : undefined

  const copy = () =>
    writeClipboardText(text).then(
      () => toast({ title: t('Text copied') }),
      () =>
        toast({
          variant: 'destructive',
          title: t('Could not copy text'),
          description: t('Select the text and copy it manually.'),
        }),
    )
  const input = {
    'aria-label': name,
    value: text,
    placeholder: '–',
    className: 'custom-field-input',
    onChange: (event: { target: { value: string } }) => typing.type(event.target.value),
    onBlur: () => void save(),
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      if (event.nativeEvent.isComposing) return
      if (event.key === 'Escape') discard()
      if (event.key === 'Enter' && (!isLong || event.ctrlKey || event.metaKey)) event.currentTarget.blur()
    },
  }
  return (
    <div className="custom-field-text" data-long={isLong || undefined}>
      {isLong ? (
        <textarea rows={1} dir={direction} {...input} />
      ) : (
        <input type={type} dir={type === 'text' ? direction : 'ltr'} {...input} />
      )}
      <span className="custom-field-tools">
        {isTyped ? (
          // The focus stays in the field: leaving it would save before somebody can cancel. Keyboards have Escape and Enter.
          <>
            <RiridaIconButton label={t('Cancel')} tabIndex={-1} onPointerDown={keepFocus} onClick={discard}>
              <CloseGlyph />
            </RiridaIconButton>
            <RiridaIconButton label={t('Save')} tabIndex={-1} onPointerDown={keepFocus} onClick={() => void save()}>
              <CheckGlyph />
            </RiridaIconButton>
          </>
        ) : (
          text && (
            <>
              {children}
              <RiridaIconButton label={t('Copy {0}', name)} onClick={() => void copy()}>
                <RiridaCopy size={14} />
              </RiridaIconButton>
            </>
          )
        )}
      </span>
    </div>
  )
}

const keepFocus = (event: { preventDefault: () => void }) => event.preventDefault()
