/*
 * Completes a mail sign-in once the person is back from the provider. On mount it takes the
 * waiting approval, if there is one; a refusal ends in a message, while a grant goes to the server
 * and the resulting mailbox to the caller.
 */
import { useEffect, useEffectEvent } from 'react'
import { useText } from '#client/email/setup/copy.ts'
import { finishMailSignIn } from '#client/email/setup/data.ts'
import { takeMailApproval } from '#client/email/shared/mailApproval.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import type { OneMailbox } from '#common/email/setup/functions.ts'

/** Takes up what a provider says when it sends somebody back who has let us into their mailbox, or has not. */
export function useMailSignInReturn(onConnected: (mailbox: OneMailbox) => void) {
  const t = useText()
  const receive = useEffectEvent(async () => {
    const approval = takeMailApproval()
    if (!approval) return
    if ('error' in approval)
      return toast({ variant: 'destructive', title: t('The provider authorization was declined.') })
    await attempt(
      async () => {
        onConnected(await finishMailSignIn(approval))
        toast({ title: t('Account authorized. Check the original connection and sender before sending.') })
      },
      { failed: t('The mailbox was not connected') },
    )
  })
  // The empty list keeps this to the mount, while the effect event still sees the latest
  // onConnected.
  useEffect(() => void receive(), [])
}
