import { type ClipboardEvent, useState } from 'react'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { readLines } from '#client/ui/editors/readLines.ts'

/**
 * A field that takes one short text after another, and several at once if several lines are pasted. `onAdd` answers for each of
 * them, or once for all. What fails, or is answered with null, comes back into the field. What is half typed stays on the
 * device under this `draftKey`.
 */
export function useNewLines(draft: string, onAdd: (texts: string[]) => Promise<unknown> | Promise<unknown>[]) {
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
    const texts = readLines(event.clipboardData.getData('text/plain'))
    if (text || texts.length < 2) return
    event.preventDefault()
    void add(texts)
  }

  return { text, write, add: () => void add(), pasteLines, problem }
}
