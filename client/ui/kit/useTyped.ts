import { type InputEvent, useRef } from 'react'

/** Nothing is lost with a search, and a slider shows what it does at once. */
const passing = ':is([type=search], [role=combobox]:not(.rd-field), [type=range])'

/** Whether nothing of it would be lost any more: it was emptied again, such as by sending, or its form has done its work. */
const isDone = (field: HTMLElement) =>
  field.isConnected ? !('value' in field ? field.value : field.textContent) : !!field.closest('[data-in-place]')

/**
 * Knows whether something was typed or ticked in a dialog that would be lost with it, be it in an earlier step. A form that saves
 * for itself, and then goes while the dialog stays, is marked with `data-in-place`.
 */
export function useTyped() {
  const fields = useRef(new Set<HTMLElement>())
  return {
    follow({ target, currentTarget }: InputEvent<HTMLElement>) {
      const field = target as HTMLElement
      const dialog = field.closest('.rd-dialog') // React tells of dialogs over this one, too
      if ((!dialog || dialog === currentTarget) && !field.matches(passing)) fields.current.add(field)
    },
    hasTyped: () => [...fields.current].some(field => !isDone(field)),
  }
}
