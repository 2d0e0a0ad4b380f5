import { useEffect, useEffectEvent, useState } from 'react'
import { type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import type { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/shared/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import type { RequestOutcome } from '#common/core/requests.ts'

interface UnheardSendingProps {
  open: OpenRequest
  sendAgain: ReturnType<typeof useRequest>['sendAgain']
  /** Says what may not have arrived, if that is not answers. */
  message?: string
  /** After a reload: it had arrived. Gets what the server has answered. */
  onArrived: (answer: unknown) => void
}

/** Takes the place of the button while nobody knows whether the answers have arrived. */
export function UnheardSending({ open, sendAgain, message, onArrived }: UnheardSendingProps) {
  const t = useText()
  useShownRequest(open.key)
  if (!openRequests.isAwaited(open.key)) return <LeftSending key={open.key} {...{ open, onArrived }} />

  return (
    <Notice
      icon={RiridaClock}
      action={
        <Button type="button" size="sm" onClick={sendAgain}>
          {t('Try again')}
        </Button>
      }
    >
      {message ?? t('Your answers may not have arrived yet. They are still here.')}
    </Notice>
  )
}

/** After a reload nothing is there any more that could be sent: it has arrived by now, or never will. */
function LeftSending({ open, onArrived }: Pick<UnheardSendingProps, 'open' | 'onArrived'>) {
  const t = useText()
  const { key, subject } = open
  const [attempt, setAttempt] = useState(1)
  const [failed, setFailed] = useState(0)
  const hasFailed = failed === attempt
  const hear = useEffectEvent(({ state, answer }: RequestOutcome) => {
    if (state === 'done') onArrived(answer)
    else if (state === 'running') setFailed(attempt)
    else toast({ title: t('What you sent before has not arrived. Please send it again.') })
  })
  useEffect(() => {
    openRequests.conclude({ key, subject }, true).then(hear, () => setFailed(attempt))
  }, [key, subject, attempt])

  return (
    <Notice icon={RiridaClock} onRetry={hasFailed ? () => setAttempt(attempt + 1) : undefined}>
      {hasFailed
        ? t('It is not known yet whether what you sent has arrived.')
        : t('Looking whether what you sent has arrived…')}
    </Notice>
  )
}
