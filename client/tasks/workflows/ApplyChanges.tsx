import { useText } from '#client/tasks/workflows/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { DialogFooter } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface ApplyChangesProps {
  /** Why they were not saved. */
  error: string | false
  isSaving: boolean
  apply: () => unknown
  cancel: () => void
}

/** The end of a dialog in which people change the statuses, priorities or labels of a place. */
export function ApplyChanges({ error, isSaving, apply, cancel }: ApplyChangesProps) {
  const t = useText()
  return (
    <>
      {error && (
        <Notice tone="danger" className="mt-md">
          {error}
        </Notice>
      )}
      <DialogFooter>
        <Button variant="outline" disabled={isSaving} onClick={cancel}>
          {t('Cancel')}
        </Button>
        <Button busy={isSaving} onClick={() => void apply()}>
          {t('Apply changes')}
        </Button>
      </DialogFooter>
    </>
  )
}
