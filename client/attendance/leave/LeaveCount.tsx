import { useText } from '#client/attendance/leave/copy.ts'
import { useLeaveLists } from '#client/attendance/leave/useLeaveLists.ts'
import { Count } from '#client/ui/kit/Count.tsx'

/** How many requests wait for the person. */
export default function LeaveCount() {
  const t = useText()
  const waiting = useLeaveLists().answer?.approval_count ?? 0
  return <Count tone="danger" value={waiting} aria-label={t('{0} waiting for you', waiting)} />
}
