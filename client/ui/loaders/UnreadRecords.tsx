import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { FailedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { useText } from '#client/ui/loaders/copy.ts'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

interface UnreadRecordsProps {
  error: Error | null
  reload: () => void
  /** What did not arrive. */
  title?: string
  /** What a screen reader says meanwhile, such as "Loading workload". */
  waitingLabel?: string
  /** Gives the rows their height. */
  rowClassName?: string
}

/** Takes the place of rows that are on their way, or did not arrive. */
export function UnreadRecords({ error, reload, title, waitingLabel, rowClassName = 'h-row' }: UnreadRecordsProps) {
  const t = useText()
  const { language } = useLanguage()
  if (error)
    return (
      <AppEmptyState
        illustration={<FailedDrawing />}
        title={title ?? t('This page could not be loaded.')}
        description={localizeUiError(error, language)}
        action={<Button onClick={reload}>{t('Try again')}</Button>}
      />
    )
  return (
    <output data-page-pending aria-label={waitingLabel ?? t('Loading…')} className="block">
      <WaitingRows className={rowClassName} />
    </output>
  )
}
