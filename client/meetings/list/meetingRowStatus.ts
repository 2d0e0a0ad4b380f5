import type { RecordOf } from '#common/core/records.ts'

/** How near a meeting is: it runs, begins now, begins in some minutes, or later. */
export function meetingRowStatus({ start_at }: Pick<RecordOf<'Meeting'>, 'start_at'>, isLive: boolean, now: number) {
  if (isLive) return { tone: 'live' } as const
  const minutes = Math.round((Date.parse(start_at ?? '') - now) / 60_000)
  if (minutes >= -10 && minutes <= 5) return { tone: 'soon' } as const
  if (minutes > 5 && minutes <= 90) return { tone: 'soon', minutes } as const
  return { tone: 'scheduled' } as const
}
