import { useState } from 'react'
import type { KeptTaskEdit } from '#client/core/tasks/keptEdits.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { useRefusedTaskEdits } from '#client/core/tasks/useRefusedTaskEdits.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/refused/copy.ts'
import { writtenText } from '#client/tasks/refused/writtenText.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaCloud } from '#client/ui/icons/RiridaCloud.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

interface RefusedEditsDialogProps {
  draftsOf?: string
  onClose: () => void
}

/** Nothing that somebody has written goes away before they have let it go themselves. */
export default function RefusedEditsDialog({ draftsOf, onClose }: RefusedEditsDialogProps) {
  const t = useText()
  const edits = useRefusedTaskEdits(draftsOf)
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader icon={<RiridaCloud size={20} />}>
          <DialogTitle>{t('Not saved')}</DialogTitle>
          <DialogDescription>
            {edits.length
              ? t('This device has kept your text. Copy it, send it again, or let it go.')
              : t('Everything is saved.')}
          </DialogDescription>
        </DialogHeader>
        <ul className="mt-md grid gap-lg">
          {edits.map(edit => (
            <RefusedEdit key={edit.mutation_id} edit={edit} />
          ))}
        </ul>
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('Close')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

function RefusedEdit({ edit }: { edit: KeptTaskEdit }) {
  const t = useText()
  const [isSending, setIsSending] = useState(false)
  const text = writtenText(edit)

  async function sendAgain() {
    setIsSending(true)
    await attempt(() => taskEditStore.resend(edit), { failed: t('It was not saved.') })
    setIsSending(false)
  }
  return (
    <li className="grid gap-sm">
      <p dir="auto" className="max-h-[30vh] overflow-auto break-words whitespace-pre-wrap ltr:text-left rtl:text-right">
        {text}
      </p>
      {edit.error && <p className="text-muted">{localizeUiError(edit.error)}</p>}
      <div className="flex flex-wrap gap-sm">
        <Button
          size="sm"
          variant="secondary"
          onClick={() =>
            attempt(() => writeClipboardText(text), { done: t('Text copied'), failed: t('The text was not copied.') })
          }
        >
          {t('Copy')}
        </Button>
        <Button size="sm" variant="secondary" busy={isSending} onClick={sendAgain}>
          {t('Send again')}
        </Button>
        <Button size="sm" variant="ghost" disabled={isSending} onClick={() => taskEditStore.discard(edit)}>
          {t('Discard')}
        </Button>
      </div>
    </li>
  )
}
