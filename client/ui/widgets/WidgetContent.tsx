import './widgets.css'
import type { ReactNode } from 'react'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaWarning } from '#client/ui/icons/RiridaWarning.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { useText } from '#client/ui/widgets/copy.ts'

interface WidgetContentProps {
  /** What it reads, such as the answer of `useRecords`. */
  from: { isLoading: boolean; error: unknown; reload: () => void }
  /** Whether there is something to show. What was read stays when a later reading fails. */
  isFilled: boolean
  /** What it says if not. */
  empty: string
  children: ReactNode
}

/** The rows of a widget, or why there are none. */
export function WidgetContent({ from: { isLoading, error, reload }, isFilled, empty, children }: WidgetContentProps) {
  if (isFilled) return children
  if (error) return <UnreadWidget error={error} reload={reload} />
  if (isLoading) return <WaitingWidget />
  return <p className="widget-note">{empty}</p>
}

export const WaitingWidget = () => (
  <div className="widget-note">
    <Skeleton className="w-1/2" />
  </div>
)

export function UnreadWidget({ error, reload }: { error: unknown; reload: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  // To try again would change nothing.
  if (isRefusedAccess(error)) return <p className="widget-note">{localizeUiError(error, language)}</p>
  return (
    <p role="alert" className="widget-trouble">
      <RiridaWarning size={16} aria-hidden />
      <span title={localizeUiError(error, language)}>{t('This could not be read.')}</span>
      <Button variant="outline" size="sm" onClick={reload}>
        {t('Retry')}
      </Button>
    </p>
  )
}
