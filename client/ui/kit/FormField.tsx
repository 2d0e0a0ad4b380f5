import './Field.css'
import { Slot } from 'radix-ui'
import { type ReactNode, useId } from 'react'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'

interface FormFieldProps {
  label: ReactNode
  hint?: ReactNode
  /** What is wrong with the value and how to put it right; it takes the place of the hint. */
  error?: ReactNode
  className?: string
  /** One control: it is named by the label and described by hint or error. */
  children: ReactNode
}

export function FormField({ label, hint, error, className, children }: FormFieldProps) {
  const id = useId()
  const note = error ?? hint
  return (
    <div className={className}>
      <label htmlFor={id} className="rd-label">
        {label}
      </label>
      <Slot.Root id={id} aria-describedby={note ? `${id}note` : undefined} aria-invalid={error ? true : undefined}>
        {children}
      </Slot.Root>
      {note && (
        <div id={`${id}note`} role={error ? 'alert' : undefined} className={`rd-hint ${error ? 'rd-hint--error' : ''}`}>
          {error && <AlertGlyph />}
          <span>{note}</span>
        </div>
      )}
    </div>
  )
}
