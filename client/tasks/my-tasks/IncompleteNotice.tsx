import { useText } from '#client/tasks/my-tasks/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Stands above tasks when the server could not say which there are. */
export function IncompleteNotice({ reload }: { reload: () => void }) {
  const t = useText()
  return (
    <Notice
      action={
        <Button variant="link" onClick={reload}>
          {t('Try again')}
        </Button>
      }
    >
      {t('Some tasks may be missing here.')}
    </Notice>
  )
}
