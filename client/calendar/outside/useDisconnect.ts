import { useText } from '#client/calendar/outside/copy.ts'
import { disconnectCalendar } from '#client/calendar/outside/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Asks, and then leaves an outside account. */
export function useDisconnect() {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  return async ({ id, provider_user_email, capabilities }: RecordOf<'CalendarConnection'>) => {
    const isLink = capabilities.includes('subscription')
    const result = isLink
      ? t('The link stops working.')
      : t('Its events leave your calendar here. Nothing is deleted there.')
    if (!(await confirmRemoval(provider_user_email ?? t('Subscription'), result))) return
    await attempt(() => disconnectCalendar({ connection_id: id }), { failed: t('Could not save that') })
  }
}
