import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/planning/copy.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

interface UnreadReportProps {
  error?: unknown
  isDenied: boolean
  reload: () => void
}

/** Takes the place of a report that is on its way, did not arrive, or is not for this reader. */
export function UnreadReport({ error, isDenied, reload }: UnreadReportProps) {
  const t = useText()
  if (isDenied)
    return (
      <AppEmptyState
        icon={RiridaLock}
        title={t('This report is not open to you.')}
        description={t('Choose something else to report on, or ask an admin of the workspace.')}
      />
    )
  if (error)
    return (
      <AppEmptyState
        illustration={<FailedDrawing />}
        title={t('Could not load tasks')}
        description={localizeUiError(error)}
        action={<Button onClick={reload}>{t('Try again')}</Button>}
      />
    )
  return <ContentSkeleton variant="dashboard" />
}
