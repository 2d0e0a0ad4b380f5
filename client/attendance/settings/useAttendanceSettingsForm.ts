import { useText } from '#client/attendance/copy.ts'
import { onlineCheckFormDefaults } from '#client/attendance/settings/onlineCheckForm.ts'
import { useWellbeingSettings } from '#client/attendance/shared/useWellbeingSettings.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useSettingsForm } from '#client/ui/settings/useSettingsForm.ts'
import type { OnlineCheck } from '#common/attendance/records.ts'
import { OFFLINE_MINUTES, readResetMinutes } from '#common/attendance/wellbeingSettings.ts'
import { normalizeWorkspaceSchedule, validateScheduleDraft, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

interface Form extends OnlineCheck, WorkSchedule {
  enableOkCheckin: boolean
  okResetMinutes: number | null
  listPageSize: number
}

/** What belongs together, as it stands now with what somebody has changed of it, if they have. */
function changedWithin<Part extends object>(part: Part, changes: object) {
  const own = Object.entries(changes).filter(([name]) => name in part)
  return own.length ? { ...part, ...(Object.fromEntries(own) as Partial<Part>) } : undefined
}

/** All settings of attendance in one form. Only what was changed is saved, and a schedule where the online check needs one. */
export function useAttendanceSettingsForm() {
  const t = useText()
  const { settings, ...own } = useWellbeingSettings()
  const schedules = useRecords('WorkspaceSchedule', { limit: 1 })
  const [stored] = schedules.records
  const usualMessage = t(
    '{name}, you have been offline for {minutes} minutes during working hours. Please contact HR to explain the reason.',
  )
  const schedule = normalizeWorkspaceSchedule(stored, browserTimeZone())
  const { onlineCheck: storedCheck, ...answers } = settings
  const onlineCheck = onlineCheckFormDefaults(storedCheck, usualMessage)
  const form = useSettingsForm<Form>({ ...answers, ...onlineCheck, ...schedule }, async changes => {
    const check = changedWithin(onlineCheck, changes)
    const hours = changedWithin(schedule, changes) ?? (check?.enabled && !stored ? schedule : undefined)
    const problem = hours && validateScheduleDraft(hours)
    if (problem) throw new Error(problem)
    const { enableOkCheckin, listPageSize, okResetMinutes } = changes
    await wellbeingApi.updateWellbeingSettings({
      enableOkCheckin,
      listPageSize,
      ...(check && { onlineCheck: { ...check, offlineMinutes: check.offlineMinutes || OFFLINE_MINUTES } }),
      ...(okResetMinutes !== undefined && { okResetMinutes: readResetMinutes(String(okResetMinutes ?? '')) }),
      ...(hours && { schedule: { ...hours, revision: stored?.record_revision } }),
    })
    toast({
      title: t('Settings updated'),
      description: t('This workspace’s Attendance settings were saved.'),
    })
  })
  return {
    form,
    isUnscheduled: !stored,
    isLoading: own.isLoading || (schedules.isLoading && !stored),
    error: own.error ?? (stored ? null : schedules.error),
    onRetry() {
      own.reload()
      schedules.reload()
    },
  }
}
