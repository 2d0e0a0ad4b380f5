import '#client/ui/requests/UnconfirmedRequest.css'
import type { ReactNode } from 'react'
import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RequestAnswers } from '#client/ui/requests/RequestAnswers.tsx'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import { useRequestName } from '#client/ui/requests/useRequestName.ts'
import { useSettling } from '#client/ui/requests/useSettling.ts'

interface UnconfirmedRequestProps {
  request: OpenRequest
  /** What it says, where there is more to say than that it is unconfirmed. */
  children?: ReactNode
  /** After a reload: what was typed here has been saved. */
  onDone?: () => void
}

/** A request of which nobody knows whether it has been done, with what people can do about it: above a list, or in a form. */
export function UnconfirmedRequest({ request, children, onDone }: UnconfirmedRequestProps) {
  const name = useRequestName(request)
  const settling = useSettling(request, onDone)
  useShownRequest(request.key)
  return (
    <Notice icon={RiridaClock} className="unconfirmed-request" action={<RequestAnswers {...settling} size="sm" />}>
      <strong className="block">
        <bdi>{name}</bdi>
      </strong>
      {settling.said || (children ?? settling.words.unconfirmed)}
    </Notice>
  )
}
