import { useEffect } from 'react'
import { type OpenRequest, openRequests } from '#client/core/requests/openRequests.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RequestAnswers } from '#client/ui/requests/RequestAnswers.tsx'
import { RequestTitle } from '#client/ui/requests/RequestTitle.tsx'
import { shownRequests } from '#client/ui/requests/shownRequests.ts'
import { useSettling } from '#client/ui/requests/useSettling.ts'

/** The longest that a browser waits. */
const UNTIL_CLOSED = 2 ** 31 - 1
/** Until a form has drawn the request that it has just sent. */
const PATIENCE_MS = 250

/** Shows among the notices which requests are unconfirmed and on no screen: those of a menu, or of a form that was closed. */
export function OpenRequestNotices() {
  useEffect(() => {
    const told = new Map<string, ReturnType<typeof toast>>()
    function tell() {
      const open = openRequests.getSnapshot().filter(({ key, isSending }) => !isSending && !shownRequests.has(key))
      for (const [key, notice] of told) {
        if (open.some(request => request.key === key)) continue
        notice.dismiss()
        told.delete(key)
      }
      for (const request of open) {
        if (told.has(request.key)) continue
        const options = { variant: 'info', duration: UNTIL_CLOSED } as const
        told.set(
          request.key,
          toast({ ...options, title: <RequestTitle request={request} />, description: <Answers request={request} /> }),
        )
      }
    }
    let timer = window.setTimeout(tell, PATIENCE_MS)
    const tellSoon = () => {
      clearTimeout(timer)
      timer = window.setTimeout(tell, PATIENCE_MS)
    }
    const leave = [openRequests, shownRequests].map(({ subscribe }) => subscribe(tellSoon))
    return () => {
      clearTimeout(timer)
      for (const each of leave) each()
      for (const notice of told.values()) notice.dismiss()
    }
  }, [])
  return null
}

interface Told {
  request: OpenRequest
}

function Answers({ request }: Told) {
  const settling = useSettling(request)
  return (
    <>
      {settling.said || settling.words.unconfirmed}
      <span className="-ms-sm mt-sm flex flex-row-reverse flex-wrap-reverse justify-end gap-xs">
        <RequestAnswers {...settling} size="sm" />
      </span>
    </>
  )
}
