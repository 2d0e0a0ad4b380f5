import '#client/ui/kit/Field.css'
import { type FormEvent, useState } from 'react'
import { useText } from '#client/shell/home/copy.ts'
import { captureTask } from '#client/shell/home/data.ts'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CaptureProps {
  workspaceId: string
  email: string
  onCapture: (task: RecordOf<'Task'>) => void
}

/** Takes down in one line what comes to somebody's mind, as a task of their own for today. */
export function Capture({ workspaceId, email, onCapture }: CaptureProps) {
  const t = useText()
  const addAll = useRequiredFields({ workspaceId, personalOwnerEmail: email })
  const [title, setTitle] = useState('')
  const [underWay, setUnderWay] = useState<string>()

  async function capture(event: FormEvent) {
    event.preventDefault()
    const text = title.trim()
    if (!text || text === underWay) return // the next line need not wait for the last one
    setUnderWay(text)
    const work = async () => {
      const [task] = await Promise.all(addAll([text], (title, fields) => captureTask(title, email, fields)))
      if (!task) return // the person did not say what it needs
      onCapture(task)
      toast({ title: t('Task captured') })
      setTitle(now => (now.trim() === text ? '' : now))
    }
    await attempt(work, { failed: t('Could not capture task') })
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
