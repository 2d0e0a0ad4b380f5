import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useText } from '#client/email/setup/copy.ts'
import { finishMailSignIn } from '#client/email/setup/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { OneMailbox } from '#common/email/setup/functions.ts'

/** Takes up what a provider says when it sends somebody back who has let us into their mailbox, or has not. */
export function useMailSignInReturn(onConnected: (mailbox: OneMailbox) => void) {
  const t = useText()
  const [address, setAddress] = useSearchParams()
  const [state, code, iss] = ['state', 'code', 'iss'].map(name => address.get(name) ?? undefined)
  const receive = useEffectEvent(async () => {
    const rest = new URLSearchParams(address)
    for (const name of ['state', 'code', 'iss', 'error', 'error_description', 'scope', 'authuser', 'prompt', 'hd'])
      rest.delete(name)
    setAddress(rest, { replace: true }) // the code works once, and stands in no history
    if (!state || !code) return toast({ variant: 'destructive', title: t('The provider authorization was declined.') })
    await attempt(
      async () => {
        onConnected(await finishMailSignIn({ state, code, iss }))
        toast({ title: t('Account authorized. Check the original connection and sender before sending.') })
      },
      { failed: t('The mailbox was not connected') },
    )
  })
  const isBack = !!state
  useEffect(() => {
    if (isBack) void receive()
  }, [isBack])
}
