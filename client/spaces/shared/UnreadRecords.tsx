import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/spaces/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/drawings.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'

interface UnreadRecordsProps {
  error: Error | null
  reload: () => void
}

/** Takes the place of rows that are on their way, or did not arrive. */
export function UnreadRecords({ error, reload }: UnreadRecordsProps) {
  const t = useText()
  const { language } = useLanguage()
  if (error)
    return (
      <AppEmptyState
        illustration={<FailedDrawing />}
        title={t('This page could not be loaded.')}
        description={localizeUiError(error, language)}
        action={<Button onClick={reload}>{t('Try again')}</Button>}
      />
    )
  return (
    <output data-page-pending aria-label={t('Loading…')} className="block">
      {['w-1/2', 'w-2/3', 'w-1/3'].map(width => (
        <div key={width} className="flex h-row items-center">
          <Skeleton className={width} />
        </div>
      ))}
    </output>
  )
}
