import './Field.css'
import { createContext, type ReactNode, use, useId, useMemo } from 'react'
import { AlertGlyph } from '#client/ui/kit/glyphs.tsx'

interface FieldAttributes {
  id?: string
  'aria-describedby'?: string
  'aria-invalid'?: boolean
}

const FormFieldContext = createContext<FieldAttributes>({})

/** What ties a control to the FormField that it stands in. */
export const useFormField = () => use(FormFieldContext)

/** The same for an element that is written in. Browsers tie a label only to controls of their own. */
export function useEditableFormField() {
  const attributes = useFormField()
  return { ...attributes, 'aria-labelledby': attributes.id && labelIdOf(attributes.id) }
}
export const labelIdOf = (id: string) => `${id}label`

interface FormFieldProps {
  label: ReactNode
  hint?: ReactNode
  /** What is wrong with the value and how to put it right; it takes the place of the hint. */
  error?: ReactNode
  className?: string
  /** One Input, Textarea or Select, and what belongs to it. */
  children: ReactNode
}

/** A control with its label, and a line that helps. */
export function FormField({ label, hint, error, className, children }: FormFieldProps) {
  const id = useId()
  const note = error ?? hint
  const noteId = note ? `${id}note` : undefined
  const isWrong = error ? true : undefined
  const attributes = useMemo(() => ({ id, 'aria-describedby': noteId, 'aria-invalid': isWrong }), [id, noteId, isWrong])
  return (
    <div className={className}>
      <label id={labelIdOf(id)} htmlFor={id} className="rd-label">
        {label}
      </label>
      <FormFieldContext value={attributes}>{children}</FormFieldContext>
      {note && (
        <div id={noteId} role={error ? 'alert' : undefined} className={`rd-hint ${error ? 'rd-hint--error' : ''}`}>
          {error && <AlertGlyph />}
          <span>{note}</span>
        </div>
      )}
    </div>
  )
}
