import './FocusChatNotice.css'
import { useText } from '#client/chat/availability/copy.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute, useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { quietHoursOf } from '#common/calendar/quietHours.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { addDays } from '#common/core/days.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'

/** Says that the other person does not work now, unless whoever writes can tell that by their own clock. */
export default function LateHours({ person }: { person: NonNullable<Conversation['otherParticipant']> }) {
  const t = useText()
  const { formatDate } = useDates()
  const ownTimeZone = useTimeZone()
  const now = new Date(useMinute() * 60_000)
  const colleague = useMemberDirectory().members.find(({ email }) => email === person.email)
  const schedule = useRecords('WorkspaceSchedule', colleague ? { limit: 1 } : null)
  const today = useToday()
  const around = { field: 'ends_at' as const, texts: [addDays(today, -7), addDays(today, 7)], isRange: true }
  const planned = { query: { employee_email: person.email }, where: [around] }
  // Those of a guest wait in case they are a member again.
  const shifts = useRecords('EmployeeShift', colleague && !colleague.is_intern ? planned : null)
  if (!colleague || schedule.isLoading || shifts.isLoading) return null

  const timeZone = colleague.timezone && isTimeZone(colleague.timezone) ? colleague.timezone : ownTimeZone
  const said = quietHoursOf(now, {
    timeZone,
    ownTimeZone,
    schedule: schedule.records[0],
    shifts: shifts.records.map(({ starts_at, ends_at }) => ({ start_at: starts_at, end_at: ends_at })),
  })
  const name = userDisplayName(person, person.email)
  if (!said) return null
  return (
    <output className="focus-notice" data-kind="quiet-hours">
      <RiridaMoon size={16} aria-hidden />
      <p>
        {said === 'night'
          ? t("It's {0} for {1}.", formatDate(now, { hour: '2-digit', minute: '2-digit', timeZone }), name)
          : t("It's outside {0}'s working hours.", name)}
      </p>
    </output>
  )
}
