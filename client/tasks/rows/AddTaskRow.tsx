import { useEffect, useRef, useState } from 'react'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/copy.ts'
import { addTask } from '#client/tasks/data.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

interface AddTaskRowProps {
  listId: string
  /** What the new tasks begin with. */
  status?: string
  onClose: () => void
}

/** Takes one title after another, each with Enter, until somebody has had enough. */
export function AddTaskRow({ listId, status, onClose }: AddTaskRowProps) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [problem, setProblem] = useState<unknown>()
  const form = useRef<HTMLFormElement>(null)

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

  async function add() {
    const named = title.trim()
    if (!named) return
    setTitle('')
    setProblem(undefined)
    try {
      await addTask({ title: named, list_id: listId, status })
    } catch (error) {
      setProblem(error)
      setTitle(now => now || named) // nothing typed is lost
    }
  }
  return (
    <form
      ref={form}
      className="task-add"
      onSubmit={event => {
        event.preventDefault()
        void add()
      }}
    >
      <RiridaPlus size={16} />
      <input
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
        autoFocus
        dir="auto"
        aria-label={t('New task')}
        placeholder={t('What needs to be done?')}
        value={title}
        onChange={event => setTitle(event.target.value)}
        onKeyDown={event => event.key === 'Escape' && onClose()}
        enterKeyHint="done"
      />
      {!!problem && <p role="alert">{localizeUiError(problem)}</p>}
    </form>
  )
}
