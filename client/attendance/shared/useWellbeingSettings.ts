/*
 * Reads at most one settings record and passes it, or undefined while there is none, through
 * readWellbeingSettings.
 */
import { useMemo } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { readWellbeingSettings } from '#common/attendance/wellbeingSettings.ts'

/** How attendance works in the active workspace. */
export function useWellbeingSettings() {
  const { records, isLoading, error, reload } = useRecords('WellbeingSettings', { limit: 1 })
  const settings = useMemo(() => readWellbeingSettings(records[0]), [records])
  // Loading counts only until a record is there, so a later reload does not hide it.
  return { settings, isLoading: isLoading && !records.length, error, reload }
}
