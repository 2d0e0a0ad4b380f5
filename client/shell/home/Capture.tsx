/*
 * Turns what is typed or pasted into tasks for the person's own list. The field's text is held by
 * useNewLines under a draft key that contains the workspace id, and the callback here receives the
 * titles that come out of it. Each title goes through addAll to captureTask, and the resulting
 * promises are used twice: they are returned to useNewLines, and tell waits for them before it
 * calls onCapture and shows a toast.
 */
import '#client/ui/kit/Field.css'
import { draftKey } from '#client/core/device/drafts.ts'
import { useText } from '#client/shell/home/copy.ts'
import { captureTask, dropTasks } from '#client/shell/home/data.ts'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { useNewLines } from '#client/ui/editors/useNewLines.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CaptureProps {
  workspaceId: string
  email: string
  onCapture: (task: RecordOf<'Task'>) => void
}

/** Takes down in one line what comes to somebody's mind, as a task of their own for today. Each line that is pasted is one. */
export function Capture({ workspaceId, email, onCapture }: CaptureProps) {
  const t = useText()
  const addAll = useRequiredFields({ workspaceId, personalOwnerEmail: email })
  const lines = useNewLines(draftKey('home-task', workspaceId), titles => {
    const all = addAll(titles, (title, fields) => captureTask(title, email, fields))
    const tell = async () => {
      // Entries without a task are dropped, so three titles of which one yields nothing are
      // reported as 2.
      const made = (await Promise.all(all)).filter(task => !!task)
      if (!made.length) return // the person did not say what they need
      // Handed over from last to first: for the lines A, B, C the calls come as C, B, A, so a
      // receiver that puts each new task in front ends up with A, B, C.
      for (const task of made.toReversed()) onCapture(task)
      if (made.length < 2) return void toast({ title: t('Task captured') })
      // Pasting makes them at once, also of a text that was no list.
      const undo = () => void attempt(() => dropTasks(made), { failed: t('This could not be undone.') })
      toast({
        title: t('Tasks captured: {0}', made.length),
        action: <ToastAction onClick={undo}>{t('Undo')}</ToastAction>,
      })
    }
    void attempt(tell, { failed: t('Could not capture task') })
    return all
  })

  return (
    <form
      onSubmit={event => {
        event.preventDefault()
        lines.add()
      }}
    >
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
          value={lines.text}
          onChange={event => lines.write(event.target.value)}
          onPaste={lines.pasteLines}
        />
        <kbd aria-hidden>↵</kbd>
      </label>
    </form>
  )
}
