import '#client/automations/shared/Words.css'
import type { ComponentProps } from 'react'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'

interface TextWordProps extends Omit<ComponentProps<'input'>, 'onChange'> {
  label: string
  value: string
  onChange: (text: string) => void
}

/** A text that is typed in the middle of a sentence. */
export const TextWord = ({ label, onChange, ...props }: TextWordProps) => (
  <input
    type="text"
    dir="auto"
    autoComplete="off"
    className="automation-word"
    aria-label={label}
    placeholder={label}
    onChange={({ target }) => onChange(target.value)}
    {...props}
  />
)

interface LongTextWordProps extends Omit<ComponentProps<'textarea'>, 'onChange'> {
  label: string
  value: string
  onChange: (text: string) => void
}

/** The same for several lines. It grows with them. */
export const LongTextWord = ({ label, onChange, ...props }: LongTextWordProps) => (
  <textarea
    rows={1}
    dir="auto"
    className="automation-word"
    aria-label={label}
    placeholder={label}
    onChange={({ target }) => onChange(target.value)}
    {...props}
  />
)

interface NumberWordProps {
  label: string
  value: unknown
  /** An empty text where nothing stands. */
  onChange: (value: number | '') => void
  isMoney?: boolean
  placeholder?: string
}

/** A number in the middle of a sentence, in the digits of the language. */
export const NumberWord = ({ label, value, onChange, isMoney, placeholder = '0' }: NumberWordProps) => (
  <NumberFieldInput
    label={label}
    isMoney={isMoney}
    placeholder={placeholder}
    className="automation-word automation-word--number"
    value={value === '' || value == null || !Number.isFinite(Number(value)) ? null : Number(value)}
    onChange={number => onChange(number ?? '')}
  />
)
