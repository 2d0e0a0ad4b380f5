import { useState } from 'react'
import { givesFile, type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useText } from '#client/ui/requests/copy.ts'
import { settlingWords } from '#client/ui/requests/settlingWords.ts'

/** What people fill in who know nothing of requests: forms, and rules. Whoever presses again there means the same. */
const isPlain = (family: string) => /^(FORM|AUTOMATION)(_|$)/.test(family)

/**
 * Checks or cancels an open request, and says what has come of it. `onDone` hears that it has been done, where nobody waits for its
 * answer any more.
 */
export function useSettling(open: OpenRequest | undefined, onDone?: () => void) {
  const t = useText()
  const [busy, setBusy] = useState<'check' | 'cancel'>()
  const [said, setSaid] = useState({ key: '', text: '' })
  const [missing, setMissing] = useState('')
  const words = settlingWords() ?? {
    unconfirmed: t('The original request is unconfirmed. Resolve it before saving again.'),
    check: t('Check original request'),
    cancel: t('Cancel uncommitted request'),
    confirmed: t('The original request is confirmed'),
    cancelled: t('The original request is cancelled'),
  }

  async function settle(how: 'check' | 'cancel') {
    if (!open || busy) return
    const { key } = open
    const say = (text: string) => setSaid({ key, text })
    setBusy(how)
    say('')
    const isAwaited = openRequests.isAwaited(key) // then whoever has sent it says the rest
    try {
      const state = await openRequests.settle(open, { cancel: how === 'cancel' })
      if (state === 'open') {
        setMissing(key)
        say(
          isAwaited
            ? t('It has not arrived. Send it again, or cancel it to change something first.')
            : t('The result is still unconfirmed. Check again or cancel the original request.'),
        )
      }
      if (state === 'running') say(t('This is under way and cannot be cancelled any more. Check again in a moment.'))
      if (state === 'done') {
        toast({
          title: givesFile(open.family)
            ? t(
                'Generation and auditing are confirmed. Browser delivery cannot be confirmed. Review a new export to obtain a file.',
              )
            : words.confirmed,
        })
        if (!isAwaited) onDone?.()
      }
      if (state === 'cancelled' && !isAwaited) toast({ title: words.cancelled })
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
  const key = open?.key ?? ''
  const isPlainHere = !!open && isPlain(open.family)
  const isAwaited = openRequests.isAwaited(key)
  const news = said.key === key ? said.text : ''
  return {
    busy,
    settle,
    words,
    said: news || (isPlainHere && isAwaited ? t('No answer has come. What you have entered is still here.') : ''),
    /** Only where this page still knows what it was, and it is sure that nobody has to look first. */
    sendAgain: isAwaited && (isPlainHere || missing === key) ? () => openRequests.sendAgain(key) : undefined,
    /** After a reload nothing can be sent again: what has not arrived by now is taken back at once. */
    isLeft: isPlainHere && !isAwaited,
  }
}
