import { entities } from '#client/core/data/entities.ts'
import { textIn } from '#client/focus/shared/copy.ts'
import { openFocus } from '#client/focus/shared/openFocus.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Leads to what has waited, if anything has. */
export async function sayFocusOver(session: string) {
  const query = { session_id: session, outcome: 'held' as const }
  const held = await entities.FocusNews.filter(query).catch(() => []) // the review says so
  if (!held.length) return
  const t = textIn()
  toast({
    title: t('Your focus time is over'),
    description:
      held.length === 1
        ? t('1 notification has waited for you')
        : t('{0} notifications have waited for you', held.length),
    action: <ToastAction onClick={() => openFocus({ review: session })}>{t('Review')}</ToastAction>,
  })
}
