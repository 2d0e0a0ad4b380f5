import { useState } from 'react'
import { type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/forms/shared/copy.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'
import type { useSending } from '#client/ui/requests/useSending.ts'

interface UnheardSendingProps {
  open: OpenRequest
  sendAgain: ReturnType<typeof useSending>['sendAgain']
  /** Says what may not have arrived, if that is not answers. */
  message?: string
}

/** Takes the place of the button while nobody knows whether the answers have arrived. */
export function UnheardSending({ open, sendAgain, message }: UnheardSendingProps) {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  const [problem, setProblem] = useState<unknown>()
  useShownRequest(open.key)
  // After a reload nothing is there any more that could be sent.
  if (!openRequests.isAwaited(open.key)) return <UnconfirmedRequest request={open} />

  async function tryAgain() {
    setBusy(true)
    setProblem(undefined)
    await sendAgain().catch(setProblem)
    setBusy(false)
  }
  return (
    <Notice
      icon={RiridaClock}
      action={
        <Button type="button" size="sm" busy={isBusy} onClick={() => void tryAgain()}>
          {t('Try again')}
        </Button>
      }
    >
      {problem
        ? localizeUiError(problem)
        : (message ?? t('Your answers may not have arrived yet. They are still here.'))}
    </Notice>
  )
}
