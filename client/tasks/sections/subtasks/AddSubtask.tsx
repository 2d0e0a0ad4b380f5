import { type ClipboardEvent, useState } from 'react'
import { draftKey, readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { useText } from '#client/tasks/sections/subtasks/copy.ts'
import { addSubtask } from '#client/tasks/shared/addSubtask.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { resolveStatusValue } from '#common/tasks/statusWorkflow.ts'

/** Takes one title after another, each with Enter. What is pasted with several lines becomes as many subtasks. */
export function AddSubtask() {
  const t = useText()
  const { task, statuses } = useTaskDetail()
  const draft = draftKey('subtask', task.id)
  const [title, setTitle] = useState(() => readDraft(draft))
  const [problem, setProblem] = useState<unknown>()

  function write(text: string) {
    writeDraft(draft, text)
    setTitle(text)
  }

  async function add(name: string) {
    try {
      await addSubtask(task, name, { status: resolveStatusValue(statuses) })
    } catch (error) {
      setProblem(error)
      setTitle(now => now || name) // nothing typed is lost
    }
  }

  function submit(names: string[]) {
    write('')
    setProblem(undefined)
    for (const name of names) void add(name)
  }

  function pasteLines(event: ClipboardEvent) {
    const lines = event.clipboardData.getData('text/plain').split('\n')
    const names = lines.map(line => line.trim()).filter(Boolean)
    if (title || names.length < 2) return
    event.preventDefault()
    submit(names.toReversed()) // the last one stands first
  }

  return (
    <form
      className="task-add"
      onSubmit={event => {
        event.preventDefault()
        if (title.trim()) submit([title.trim()])
      }}
    >
      <RiridaPlus size={16} />
      <input
        dir={title ? 'auto' : undefined}
        aria-label={t('New subtask')}
        placeholder={t('Add a subtask')}
        value={title}
        onChange={event => write(event.target.value)}
        onPaste={pasteLines}
        enterKeyHint="done"
      />
      {!!problem && <p role="alert">{localizeUiError(problem)}</p>}
    </form>
  )
}
