/*
 * Brings two stored records, security and schedule, into one form and splits the changes up again
 * on saving. The security record feeds both the sharing switches and the sign-in policy, the other
 * one the working hours and the calendar. On saving, each change goes to the function responsible
 * for its group, and groups without a change are not sent.
 */
import { saveSecurityPolicy, saveSharingRules, saveWorkSchedule } from '#client/admin/data.ts'
import { useText } from '#client/admin/rules/copy.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useSettingsForm } from '#client/ui/settings/useSettingsForm.ts'
import { normalizeSecurityPolicy, type SecurityPolicy } from '#common/admin/securityPolicy.ts'
import { readSharingSwitches, type SharingSwitches } from '#common/admin/sharingSwitches.ts'
import type { CalendarChoice } from '#common/calendar/records.ts'
import { normalizeWorkspaceSchedule, validateScheduleDraft, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

type Schedule = WorkSchedule & { default_calendar: CalendarChoice }
export type Rules = SharingSwitches & SecurityPolicy & Schedule

/** All rules of the workspace in one form. Only what was changed is saved. */
export function useWorkspaceRules() {
  const t = useText()
  const security = useRecords('WorkspaceSecurity', { limit: 1 })
  const schedule = useRecords('WorkspaceSchedule', { limit: 1 })
  // Both readers get the same record, and get undefined while none is there. Their results also
  // decide on saving which field belongs to which group, so each has to contain every field of its
  // group, even one that was never stored.
  const switches = readSharingSwitches(security.records[0])
  const policy = normalizeSecurityPolicy(security.records[0])
  const [storedSchedule] = schedule.records
  const hours: Schedule = {
    ...normalizeWorkspaceSchedule(storedSchedule, browserTimeZone()),
    default_calendar: storedSchedule?.default_calendar ?? 'language',
  }

  // The changes hold only edited fields. With { block_public_sharing: true }, within(switches)
  // returns that field and the other two groups give undefined, so only saveSharingRules is
  // called.
  const form = useSettingsForm<Rules>({ ...switches, ...policy, ...hours }, async changes => {
    /** Those of the changes that belong to these settings, if there are any. */
    const within = <Part extends object>(part: Part) => {
      const own = Object.entries(changes).filter(([name]) => name in part)
      return own.length ? (Object.fromEntries(own) as Partial<Part>) : undefined
    }
    const [sharing, signingIn, working] = [within(switches), within(policy), within(hours)]
    // Checked before the first save, so that a faulty schedule stops the whole form and not just
    // its last part. The check needs the full schedule, because a changed field may only be wrong
    // together with an unchanged one.
    const problem = working && validateScheduleDraft({ ...hours, ...working })
    if (problem) throw new Error(problem)
    // The saves run one after another. If one is rejected, those after it and the toast do not
    // happen, while those before it have already gone through.
    if (sharing) await saveSharingRules(sharing)
    if (signingIn) await saveSecurityPolicy(signingIn)
    // Unlike the other two, the schedule is sent whole, with the changed fields laid over the
    // loaded ones.
    if (working) await saveWorkSchedule({ ...hours, ...working })
    toast({ title: t('Workspace rules saved') })
  })

  const lists = [security, schedule]
  // isRetentionNew compares the form with the stored policy, so it turns false again when the old
  // value is chosen back. Loading and errors count only for a list without records: a reload in
  // the background does not take a filled form away from the person editing it.
  return {
    form,
    isRetentionNew: form.value.chat_retention_days !== policy.chat_retention_days,
    isLoading: lists.some(({ isLoading, records }) => isLoading && !records.length),
    error: lists.find(({ records }) => !records.length)?.error,
    onRetry: () => lists.forEach(({ reload }) => reload()),
  }
}
