import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/receiving/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'

interface AccessCheckStatusProps {
  error: unknown
  reload: () => void
  /** Gives the rows their height that are on their way. */
  rowClassName?: string
}

/** Stands where something of a mailbox will show, for as long as nobody knows whether the person may see it. */
export function AccessCheckStatus({ error, reload, rowClassName = 'h-row' }: AccessCheckStatusProps) {
  const t = useText()
  const { language } = useLanguage()
  if (!error)
    return (
      <output data-page-pending aria-label={t('Checking current access…')} className="block">
        <WaitingRows className={rowClassName} />
      </output>
    )
  return (
    <Notice
      tone="danger"
      action={
        <Button variant="secondary" size="sm" onClick={reload}>
          {t('Review current access')}
        </Button>
      }
    >
      {localizeUiError(error, language)}
    </Notice>
  )
}
