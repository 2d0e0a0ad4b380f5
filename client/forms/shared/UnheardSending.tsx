import { type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import type { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/shared/copy.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import { UnconfirmedRequest } from '#client/ui/requests/UnconfirmedRequest.tsx'

interface UnheardSendingProps {
  open: OpenRequest
  sendAgain: ReturnType<typeof useRequest>['sendAgain']
  /** Says what may not have arrived, if that is not answers. */
  message?: string
}

/** Takes the place of the button while nobody knows whether the answers have arrived. */
export function UnheardSending({ open, sendAgain, message }: UnheardSendingProps) {
  const t = useText()
  useShownRequest(open.key)
  // After a reload nothing is there any more that could be sent.
  if (!openRequests.isAwaited(open.key)) return <UnconfirmedRequest request={open} />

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
