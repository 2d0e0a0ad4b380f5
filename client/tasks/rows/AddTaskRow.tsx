import { type CSSProperties, useEffect, useRef, useState } from 'react'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

interface AddTaskRowProps {
  label: string
  placeholder: string
  add: (title: string) => Promise<unknown>
  /** In how many tasks the new ones lie. */
  depth?: number
  /** Under which name the device keeps what is typed, where the row may go away meanwhile: see `draftKey`. */
  draft?: string
  onClose: () => void
}

/** Takes one title after another, each with Enter, until somebody has had enough. */
export function AddTaskRow({ label, placeholder, add, depth, draft, onClose }: AddTaskRowProps) {
  const [title, setTitle] = useState(() => (draft ? readDraft(draft) : ''))
  const [problem, setProblem] = useState<unknown>()
  const form = useRef<HTMLFormElement>(null)
  /** Where somebody was before they began to write. */
  const [origin] = useState(() => document.activeElement)

  // Once the click has done what it was meant for: if the line went before, that would move away from under the pointer.
  const isEmpty = !title.trim()
  useEffect(() => {
    if (!isEmpty) return
    const followClick = ({ target }: MouseEvent) => {
      const isAboutThis = form.current?.contains(target as Node) || (target as Element).closest('[data-adds-task]')
      if (!isAboutThis) onClose()
    }
    const begin = setTimeout(() => document.addEventListener('click', followClick)) // not the one that has opened it
    return () => {
      clearTimeout(begin)
      document.removeEventListener('click', followClick)
    }
  }, [isEmpty, onClose])

  function write(text: string) {
    setTitle(text)
    if (draft) writeDraft(draft, text)
  }
  async function submit() {
    const named = title.trim()
    if (!named) return
    write('')
    setProblem(undefined)
    try {
      await add(named)
    } catch (error) {
      setProblem(error)
      setTitle(now => now || named) // nothing typed is lost
    }
  }
  return (
    <form
      ref={form}
      className="task-add"
      style={depth ? ({ '--depth': depth } as CSSProperties) : undefined}
      onSubmit={event => {
        event.preventDefault()
        void submit()
      }}
    >
      <RiridaPlus size={16} />
      <input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
        autoFocus
        dir="auto"
        aria-label={label}
        placeholder={placeholder}
        value={title}
        onChange={event => write(event.target.value)}
        onKeyDown={({ key, nativeEvent }) => {
          if (key !== 'Escape' || nativeEvent.isComposing) return
          write('')
          onClose()
          if (origin instanceof HTMLElement) origin.focus()
        }}
        enterKeyHint="done"
      />
      {!!problem && <p role="alert">{localizeUiError(problem)}</p>}
    </form>
  )
}
