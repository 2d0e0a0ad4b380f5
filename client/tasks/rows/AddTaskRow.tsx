import { type CSSProperties, use, useEffect, useRef, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/copy.ts'
import { useTasksHeld } from '#client/tasks/rows/useTasksHeld.ts'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { TaskTableContext } from '#client/tasks/TaskTable.tsx'
import { useNewLines } from '#client/ui/editors/useNewLines.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { CustomFieldContext } from '#common/fields/customFields.ts'

interface AddTaskRowProps {
  label: string
  placeholder: string
  /** Where the new ones lie. */
  place: CustomFieldContext
  /** Gets the fields that a task must have there, too. */
  add: Parameters<ReturnType<typeof useRequiredFields>>[1]
  /** In how many tasks the new ones lie. */
  depth?: number
  /** Under which name the device keeps what is typed: see `draftKey`. */
  draft: string
  onClose: () => void
}

/** Takes one title after another, each with Enter or in a line that is pasted, until somebody has had enough. */
export function AddTaskRow({ label, placeholder, place, add, depth, draft, onClose }: AddTaskRowProps) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { sortField, sortDirection } = use(TaskTableContext) ?? {}
  const isNewestFirst = sortField === 'created' && sortDirection === 'desc'
  const addAll = useRequiredFields(place)
  const lines = useNewLines(draft, titles =>
    // Pasted lines stand in their order, wherever the newest one goes.
    isNewestFirst ? addAll(titles.toReversed(), add).toReversed() : addAll(titles, add),
  )
  const form = useRef<HTMLFormElement>(null)
  /** Where somebody was before they began to write. */
  const [origin] = useState(() => document.activeElement)

  const [isFocused, setIsFocused] = useState(false)
  // Once the click has done what it was meant for: if the line went before, that would move away from under the pointer.
  const isEmpty = !lines.text.trim()
  useTasksHeld(isFocused && !isEmpty)
  useEffect(() => {
    if (!isEmpty) return
    const dialogAround = (element: Element | null) => element?.closest('[role="dialog"]')
    const followClick = ({ target }: MouseEvent) => {
      const isAboutThis =
        form.current?.contains(target as Node) ||
        (target as Element).closest('[data-adds-task]') ||
        // A question about the new task.
        dialogAround(target as Element) !== dialogAround(form.current)
      if (!isAboutThis) onClose()
    }
    const begin = setTimeout(() => document.addEventListener('click', followClick)) // not the one that has opened it
    return () => {
      clearTimeout(begin)
      document.removeEventListener('click', followClick)
    }
  }, [isEmpty, onClose])

  function cancel() {
    lines.write('')
    onClose()
  }

  return (
    <form
      ref={form}
      className="task-add"
      style={depth ? ({ '--depth': depth } as CSSProperties) : undefined}
      onSubmit={event => {
        event.preventDefault()
        lines.add()
      }}
    >
      <RiridaPlus size={16} />
      <input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
        autoFocus
        dir="auto"
        aria-label={label}
        placeholder={placeholder}
        value={lines.text}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        onChange={event => lines.write(event.target.value)}
        onPaste={lines.pasteLines}
        onKeyDown={({ key, nativeEvent }) => {
          if (key !== 'Escape' || nativeEvent.isComposing) return
          cancel()
          if (origin instanceof HTMLElement) origin.focus()
        }}
        className="row-table-field"
        enterKeyHint="done"
      />
      {isPhone && (
        // The keyboard of the phone stays for the next one.
        <span className="flex flex-none" onPointerDown={event => event.preventDefault()}>
          <RiridaIconButton type="submit" label={t('Add')} disabled={isEmpty}>
            <RiridaCheck size={20} />
          </RiridaIconButton>
          <RiridaIconButton label={t('Cancel')} onClick={cancel}>
            <RiridaClose size={20} />
          </RiridaIconButton>
        </span>
      )}
      {!!lines.problem && <p role="alert">{localizeUiError(lines.problem)}</p>}
    </form>
  )
}
