import { useState } from 'react'
import { type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useText } from '#client/ui/requests/copy.ts'

/**
 * Checks or cancels an open request, and says what has come of it. `onDone` hears that it has been done, where nobody waits for its
 * answer any more.
 */
export function useSettling(open: OpenRequest | undefined, onDone?: () => void) {
  const t = useText()
  const [busy, setBusy] = useState<'check' | 'cancel'>()
  const [said, setSaid] = useState({ key: '', text: '' })

  async function settle(how: 'check' | 'cancel') {
    if (!open || busy) return
    const { key } = open
    const say = (text: string) => setSaid({ key, text })
    setBusy(how)
    say('')
    const isAwaited = openRequests.isAwaited(key) // then whoever has sent it says the rest
    try {
      const state = await openRequests.settle(open, { cancel: how === 'cancel' })
      if (state === 'open') say(t('The result is still unconfirmed. Check again or cancel the original request.'))
      if (state === 'running') say(t('This is under way and cannot be cancelled any more. Check again in a moment.'))
      if (state === 'done') {
        toast({ title: t('The original request is confirmed') })
        if (!isAwaited) onDone?.()
      }
      if (state === 'cancelled' && !isAwaited) toast({ title: t('The original request is cancelled') })
      if (state === 'lost' && !isAwaited)
        toast({
          variant: 'destructive',
          title: t('Nobody can tell what came of the original request'),
          description: t('Please look before you do it again.'),
        })
    } catch (error) {
      say(localizeUiError(error))
    }
    setBusy(undefined)
  }
  return { busy, settle, said: open?.key === said.key ? said.text : '' }
}
