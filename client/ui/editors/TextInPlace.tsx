import './editors.css'
import { useRef, useState } from 'react'
import { useSaveOnLeave } from '#client/ui/editors/useSaveOnLeave.ts'
import { classNames } from '#client/ui/kit/classNames.ts'

interface Typed {
  text: string
  /** What stood there when the person began to type. */
  seen: string
}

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
  const [typed, setTyped] = useState<Typed>()
  /** The same at once: Escape takes back what was typed and leaves the field, which saves it, before anything is drawn again. */
  const latest = useRef<Typed>(undefined)
  const keep = (next?: Typed) => setTyped((latest.current = next))

  async function save() {
    const { current } = latest
    if (!current) return
    const text = current.text.trim()
    latest.current = undefined // it is saved once
    if (text && text !== current.seen) await onSave(text, current.seen)
    // What was not saved gives way to what is stored.
    setTyped(now => (now === current ? undefined : now))
  }
  useSaveOnLeave(save)

  return (
    <textarea
      aria-label={label}
      dir="auto"
      rows={1}
      readOnly={readOnly}
      value={typed?.text ?? value}
      onChange={event => keep({ text: event.target.value.replace(/\n/g, ' '), seen: latest.current?.seen ?? value })}
      onBlur={() => void save()}
      onKeyDown={event => {
        if (event.nativeEvent.isComposing) return
        if (event.key === 'Enter') {
          event.preventDefault()
          event.currentTarget.blur()
        }
        if (event.key === 'Escape') keep()
      }}
      className={classNames('text-in-place ltr:text-left rtl:text-right', className)}
    />
  )
}
