import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { textIn } from '#client/tasks/conflicts/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Says that somebody else has changed the same at once, and leads to both versions. */
export function showConflictToast(error: { conflictId?: string | null }) {
  const t = textIn()
  toast({
    title: t('Both versions preserved'),
    description: localizeUiError(error),
    action: error.conflictId ? (
      <ToastAction asChild>
        <Link to={createPageUrl('ImportConflicts', { conflict_id: error.conflictId })}>{t('Compare')}</Link>
      </ToastAction>
    ) : undefined,
  })
}
