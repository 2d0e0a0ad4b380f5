import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/operations/copy.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import type { ServiceAction, ServiceEventKind } from '#common/crm/operations/records.ts'
import type { ServiceDeadline } from '#common/crm/operations/serviceGoals.ts'
import type { ClockStatus } from '#common/crm/operations/serviceTime.ts'

/** How people call what the server keeps in codes. */
export function useServiceWords() {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  const actions: Record<ServiceAction, string> = {
    RECORD_RESPONSE: t('Record response'),
    ENROLL: t('Set service targets'),
    REBASE: t('Renew service targets'),
    CONFIRM_REPLY: t('Confirm customer reply'),
  }
  const statuses: Record<ClockStatus, string> = {
    RUNNING: t('Time is running'),
    PAUSED: t('Paused'),
    SATISFIED: t('Done'),
    STOPPED: t('Ended without a response'),
  }
  const events: Record<ServiceEventKind, string> = {
    STARTED: t('Service time began'),
    ENROLLED: t('Service targets set'),
    REBASED: t('Service targets renewed'),
    RESPONSE_RECORDED: t('Response recorded'),
    RESPONSE_LOST: t('Response did not arrive'),
    BREACHED: t('Service deadline breached'),
    ESCALATED: t('Colleagues notified'),
    PAUSED: t('Paused in the archive'),
    RESUMED: t('Service time goes on'),
    REPLY_CONFIRMED: t('Customer reply confirmed'),
    ENDED: t('Service time ended'),
  }
  const metrics: Record<ServiceDeadline, string> = {
    FIRST_RESPONSE: t('First response'),
    RESOLUTION: t('Resolution'),
    NEXT_REPLY: t('Next reply'),
    HANDOFF: t('Internal handoff'),
  }
  return {
    actions,
    statuses,
    events,
    metrics,
    /** Minutes of service time, such as "8 hr". */
    duration: (minutes: number) => sayShortly(minutes, language),
    /** Milliseconds as minutes, with a tenth of one at most. */
    minutes: (ms: number | null) => (ms === null ? '—' : decimal(String(Math.round(ms / 6000) / 10))),
  }
}
