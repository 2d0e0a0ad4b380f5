import { useEffect, useRef } from 'react'
import type { OpenRequest } from '#client/core/requests/openRequests.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { DialogFooter } from '#client/ui/kit/Dialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RequestAnswers } from '#client/ui/requests/RequestAnswers.tsx'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import { useSettling } from '#client/ui/requests/useSettling.ts'

/** The end of a dialog whose request is unconfirmed. It is all that can be done there. */
export function RequestFooter({ request }: { request: OpenRequest }) {
  const settling = useSettling(request)
  useShownRequest(request.key)
  const footer = useRef<HTMLDivElement>(null)
  useEffect(() => {
    footer.current!.scrollIntoView({ block: 'nearest' }) // it says why nothing can be changed
  }, [])
  return (
    <div ref={footer}>
      <Notice icon={RiridaClock} className="mt-lg">
        {settling.said || settling.words.unconfirmed}
      </Notice>
      <DialogFooter>
        <RequestAnswers {...settling} />
      </DialogFooter>
    </div>
  )
}
