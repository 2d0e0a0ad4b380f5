import './editors.css'
import { useState } from 'react'
import { useSaveOnLeave } from '#client/tasks/editors/useSaveOnLeave.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface TextInPlaceProps {
  label: string
  value: string
  readOnly?: boolean
  /** Gets the new text, and the one that stood there when the person began to type. */
  onSave: (text: string, seen: string) => unknown
  className?: string
}

/** A short text that is changed where it stands. Enter and leaving it save, Escape takes back what was typed. */
export function TextInPlace({ label, value, readOnly, onSave, className }: TextInPlaceProps) {
  const [typed, setTyped] = useState<{ text: string; seen: string }>()

  async function save() {
    if (!typed) return
    const text = typed.text.trim()
    // What was not saved gives way to what is stored.
    if (text && text !== typed.seen) await onSave(text, typed.seen)
    setTyped(now => (now === typed ? undefined : now))
  }
  useSaveOnLeave(save)

  return (
    <textarea
      aria-label={label}
      dir="auto"
      rows={1}
      readOnly={readOnly}
      value={typed?.text ?? value}
      onChange={event => setTyped({ text: event.target.value.replace(/\n/g, ' '), seen: typed?.seen ?? value })}
      onBlur={() => void save()}
      onKeyDown={event => {
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') {
          event.preventDefault()
          event.currentTarget.blur()
        }
        if (event.key === 'Escape') setTyped(undefined)
      }}
      className={classNames('text-in-place ltr:text-left rtl:text-right', className)}
    />
  )
}
