import '#client/ui/kit/Field.css'
import { type FormEvent, useState } from 'react'
import { useText } from '#client/shell/home/copy.ts'
import { captureTask } from '#client/shell/home/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'

/** Takes down in one line what comes to somebody's mind, as a task of their own for today. */
export function Capture({ email }: { email: string }) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [isBusy, setIsBusy] = useState(false)

  async function capture(event: FormEvent) {
    event.preventDefault()
    const text = title.trim()
    if (!text || isBusy) return
    setIsBusy(true)
    const work = () => captureTask(text, email)
    if (await attempt(work, { done: t('Task captured'), failed: t('Could not capture task') }))
      setTitle(now => (now.trim() === text ? '' : now))
    setIsBusy(false)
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
