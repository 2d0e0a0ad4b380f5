import { useRefusedTaskEdits } from '#client/core/tasks/useRefusedTaskEdits.ts'
import { openRefusedEdits } from '#client/tasks/openRefusedEdits.ts'
import { useText } from '#client/tasks/refused/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Leads to what the server has refused, and to what was half typed in a task that is gone or can be changed no more. */
export function RefusedNotice({ draftsOf }: { draftsOf?: string }) {
  const t = useText()
  if (!useRefusedTaskEdits(draftsOf).length) return null
  return (
    <Notice
      action={
        <Button size="sm" variant="secondary" onClick={() => openRefusedEdits({ draftsOf })}>
          {t('Show')}
        </Button>
      }
    >
      {t('Something you wrote was not saved.')}
    </Notice>
  )
}
