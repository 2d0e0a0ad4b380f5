import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/tasks/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Stands where some of the tasks of a page could not be read. */
export function UnreadTasks({ error, reload }: { error: unknown; reload: () => void }) {
  const t = useText()
  return (
    <p role="alert" className="row-group-problem">
      {localizeUiError(error)}
      <Button variant="link" size="sm" onClick={reload}>
        {t('Try again')}
      </Button>
    </p>
  )
}
