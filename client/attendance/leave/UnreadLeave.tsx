import { useText } from '#client/attendance/leave/copy.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface UnreadLeaveProps {
  error: unknown
  reload: () => void
  className?: string
}

/** Why a request can not be shown. Whoever has left waits for no answer, and others may decide by now. */
export function UnreadLeave({ error, reload, className }: UnreadLeaveProps) {
  const t = useText()
  const isOver = isRequestError(error) && error.response?.status === 404
  return (
    <Notice className={className} onRetry={isOver ? undefined : reload}>
      {isOver
        ? t('This is over: the request is gone, or up to others by now. Nobody waits for you.')
        : localizeUiError(error)}
    </Notice>
  )
}
