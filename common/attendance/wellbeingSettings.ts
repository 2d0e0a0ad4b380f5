import type { OnlineCheck } from '#common/attendance/records.ts'
import type { Records } from '#common/core/records.ts'

export const OFFLINE_MINUTES = 15
const OK_RESET_MINUTES = 120

export interface WellbeingSettings {
  enableOkCheckin: boolean
  okResetMinutes: number
  listPageSize: number
  /** Missing until somebody has set it. */
  onlineCheck?: OnlineCheck
}

/** What a workspace has set, with the usual for all else. */
export const readWellbeingSettings = ({
  enableOkCheckin = true,
  okResetMinutes = OK_RESET_MINUTES,
  listPageSize = 10,
  onlineCheck,
}: Partial<Records['WellbeingSettings']> = {}): WellbeingSettings => ({
  enableOkCheckin,
  okResetMinutes,
  listPageSize,
  onlineCheck,
})

/** Nothing and 0 stand for the usual. */
export function readResetMinutes(typed: string) {
  const minutes = Math.round(Number(typed))
  return minutes ? Math.max(1, minutes) : OK_RESET_MINUTES
}

/** Whether somebody has said recently enough that they are well. */
export const isOk = (
  lastOkAt: string | null | undefined,
  { enableOkCheckin, okResetMinutes }: WellbeingSettings,
  now = Date.now(),
) => enableOkCheckin && !!lastOkAt && Date.parse(lastOkAt) > now - okResetMinutes * 60_000
