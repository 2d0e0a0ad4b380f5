import { textIn } from '#client/calls/copy.ts'
import { callEnd, listOwnCalls } from '#client/calls/data.ts'
import { currentCall, hasJustLeft, placeOfCall } from '#client/calls/shared/currentCall.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { nameOfCall } from '#common/calls/nameOfCall.ts'

/**
 * Another call ends the one that somebody is in, also in another tab or on another device: it answers whether they want that. `next`:
 * the call that they join, or the place where they talk next.
 */
export function useLeavingQuestion() {
  const { confirm } = useAppDialogs()
  const email = useAuth().user?.email ?? ''
  return async (next?: string) => {
    const t = textIn()
    const ask = (label: string, isElsewhere = false) =>
      confirm({
        title: t('Leave the call with {0}?', label),
        description: isElsewhere
          ? t('You are in it in another tab or on another device. You can only be in one call at a time.')
          : t('You can only be in one call at a time.'),
        confirmLabel: t('Leave'),
        cancelLabel: t('Stay in the call'),
      })
    const now = currentCall.get()
    if (now) return [placeOfCall(now), now.view?.call.id].includes(next) || ask(now.label)
    if (!email) return true
    // Without an answer nobody is kept from talking.
    const { calls } = await listOwnCalls({}).catch(() => ({ calls: [] }))
    const other = calls.find(({ call }) => ![call.id, call.scope_id].includes(next ?? '') && !hasJustLeft(call.id))
    if (!other) return true
    if (!(await ask(nameOfCall(other, email, languageStore.getSnapshot().language), true))) return false
    await callEnd({ callId: other.call.id, isMoving: true }).catch(() => {}) // it may have ended meanwhile
    return true
  }
}
