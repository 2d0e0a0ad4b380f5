import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useText } from '#client/tasks/copy.ts'
import { useTasksHeld } from '#client/tasks/rows/useTasksHeld.ts'

interface RowTitleProps {
  title: string
  /** With the new title, or without one if it stays. */
  onEnd: (title?: string) => void
}

/** Takes the place of a title while somebody changes it. */
export function RowTitle({ title, onEnd }: RowTitleProps) {
  const t = useText()
  const [text, setText] = useState(title)
  const isOver = useRef(false)
  useTasksHeld()
  function end(next = title) {
    if (isOver.current) return // Enter takes the field away, which blurs it
    isOver.current = true
    const trimmed = next.trim()
    onEnd(trimmed && trimmed !== title ? trimmed : undefined)
  }
  // The person's own last change may just have moved the row, which takes the field from under their hands.
  const keepTyped = useEffectEvent(() => text !== title && end(text))
  useEffect(() => () => void keepTyped(), [])
  return (
    <input
      // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
      autoFocus
      aria-label={t('Title')}
      dir="auto"
      value={text}
      onChange={event => setText(event.target.value)}
      onFocus={event => event.target.select()}
      onBlur={() => end(text)}
      onKeyDown={({ key, nativeEvent, currentTarget }) => {
        if (nativeEvent.isComposing || (key !== 'Enter' && key !== 'Escape')) return
        const row = currentTarget.closest('.row-table-row')
        end(key === 'Enter' ? text : undefined)
        requestAnimationFrame(() => row?.querySelector<HTMLElement>('.row-table-title')?.focus())
      }}
      className="row-table-field"
    />
  )
}
