import { useRef, useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { openRequests } from '#client/core/requests/openRequests.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useShownRequest } from '#client/ui/requests/shownRequests.ts'
import type * as functions from '#common/attendance/functions.ts'
import type { InputOf } from '#common/core/functions.ts'

/** Whoever presses twice means it once: the second press would end at once what the first has begun. */
const TWICE_MS = 1000

/** The work that the person has begun, and a way to begin or end it. Pressed again after a lost answer, it happens once. */
export function useClock() {
  const t = useText()
  const { user } = useAuth()
  const query = { employee_email: user?.email ?? '', status: 'CLOCKED_IN' }
  const { records, isLoading, error, reload } = useRecords('AttendanceRecord', { query, limit: 1 })
  const { open, isSending, send, sendAgain, cancel } = useRequest('CLOCK', '')
  const [isAsking, setIsAsking] = useState(false)
  const doneAt = useRef(-TWICE_MS)
  useShownRequest(open?.key)
  const work = records[0]
  const failed = work ? t('You are still clocked in') : t('You are not clocked in yet')

  const wanted: InputOf<typeof functions.clockAttendance> = work
    ? { action: 'CLOCK_OUT', attendanceId: work.id }
    : { action: 'CLOCK_IN' }
  const clock = () => send(wellbeingApi.clockAttendance, wanted)

  /** What was pressed before may have arrived, or may still do so. */
  async function settle() {
    if (openRequests.isAwaited(open!.key)) return sendAgain()
    if ((await cancel()) === 'cancelled') return clock()
    reload()
  }

  async function press() {
    if (isSending || isAsking || (!open && performance.now() - doneAt.current < TWICE_MS)) return
    setIsAsking(!!open)
    if (await attempt(open ? settle : clock, { failed })) doneAt.current = performance.now()
    setIsAsking(false)
  }
  return {
    work,
    isLoading: isLoading && !work,
    error: work ? null : error,
    reload,
    isUnheard: !!open,
    isBusy: isSending || isAsking,
    press,
  }
}
