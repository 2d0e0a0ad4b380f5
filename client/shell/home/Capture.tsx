import '#client/ui/kit/Field.css'
import { type FormEvent, useState } from 'react'
import { useText } from '#client/shell/home/copy.ts'
import { captureTask } from '#client/shell/home/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Takes down in one line what comes to somebody's mind, as a task of their own for today. */
export function Capture({ email, onCapture }: { email: string; onCapture: (task: RecordOf<'Task'>) => void }) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [underWay, setUnderWay] = useState<string>()

  async function capture(event: FormEvent) {
    event.preventDefault()
    const text = title.trim()
    if (!text || text === underWay) return // the next line need not wait for the last one
    setUnderWay(text)
    const work = async () => onCapture(await captureTask(text, email))
    if (await attempt(work, { done: t('Task captured'), failed: t('Could not capture task') }))
      setTitle(now => (now.trim() === text ? '' : now))
    setUnderWay(now => (now === text ? undefined : now))
  }

  return (
    <form onSubmit={event => void capture(event)}>
      <label className="rd-field home-capture">
        <RiridaPlus size={16} />
        <input
          name="task"
          dir="auto"
          autoComplete="off"
          enterKeyHint="done"
          maxLength={500}
          placeholder={t('What needs doing today?')}
          aria-label={t('What needs doing today?')}
          value={title}
          onChange={event => setTitle(event.target.value)}
        />
        <kbd aria-hidden>↵</kbd>
      </label>
    </form>
  )
}
