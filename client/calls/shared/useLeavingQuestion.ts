import { useText } from '#client/calls/copy.ts'
import { currentCall, placeOfCall } from '#client/calls/shared/currentCall.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** Another call ends the one that somebody is in: it answers whether they want that. `scopeId`: where they talk next. */
export function useLeavingQuestion() {
  const t = useText()
  const { confirm } = useAppDialogs()
  return async (scopeId?: string) => {
    const now = currentCall.get()
    if (!now || placeOfCall(now) === scopeId) return true
    return confirm({
      title: t('Leave the call with {0}?', now.label),
      description: t('You can only be in one call at a time.'),
      confirmLabel: t('Leave'),
      cancelLabel: t('Stay in the call'),
    })
  }
}
