import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Why there are no numbers. What is closed to the person stays so, however often they try. */
export function UncountedWidget({ error, reload }: { error: unknown; reload: () => void }) {
  const t = useText()
  return isRefusedAccess(error) ? (
    <Notice>{localizeUiError(error)}</Notice>
  ) : (
    <Notice onRetry={reload}>{t('Could not load widget.')}</Notice>
  )
}
