import './editors.css'
import { type ClipboardEvent, useState } from 'react'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

interface NewLinesProps {
  label: string
  placeholder: string
  /** What is half typed stays on the device under this `draftKey`. */
  draft: string
  /**
   * Several texts if several lines were pasted. It answers for each of them, or once for all. What fails, or is answered with
   * null, comes back into the field.
   */
  onAdd: (texts: string[]) => Promise<unknown> | Promise<unknown>[]
  /** Whether leaving the field adds what stands in it. */
  addsOnLeave?: boolean
}

/** Takes one short text after another, each with Enter. */
export function NewLines({ label, placeholder, draft, onAdd, addsOnLeave }: NewLinesProps) {
  const [text, setText] = useState(() => readDraft(draft))
  const [problem, setProblem] = useState<unknown>()

  function write(next: string) {
    writeDraft(draft, next)
    setText(next)
  }

  async function add(texts = [text.trim()]) {
    if (!texts[0]) return
    write('')
    setProblem(undefined)
    const answers = await Promise.allSettled([onAdd(texts)].flat())
    const refused = texts.filter((_, index) => {
      const answer = answers[index] ?? answers[0]!
      return answer.status === 'rejected' || answer.value === null
    })
    if (!refused.length) return
    setProblem(answers.find(answer => answer.status === 'rejected')?.reason)
    write([...refused, readDraft(draft)].filter(Boolean).join(', ')) // nothing typed is lost
  }

  function pasteLines(event: ClipboardEvent) {
    const lines = event.clipboardData.getData('text/plain').split('\n')
    const texts = lines.map(line => line.replace(/^\s*([-*•]|\d+[.)])\s+/, '').trim()).filter(Boolean)
    if (text || texts.length < 2) return
    event.preventDefault()
    void add(texts)
  }

  return (
    <form
      className="new-lines"
      onSubmit={event => {
        event.preventDefault()
        void add()
      }}
    >
      <RiridaPlus size={16} />
      <input
        dir={text ? 'auto' : undefined}
        aria-label={label}
        placeholder={placeholder}
        value={text}
        onChange={event => write(event.target.value)}
        onPaste={pasteLines}
        onBlur={() => addsOnLeave && void add()}
        enterKeyHint="done"
      />
      {!!problem && <p role="alert">{localizeUiError(problem)}</p>}
    </form>
  )
}
