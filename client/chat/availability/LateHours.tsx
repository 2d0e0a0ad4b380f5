import './FocusChatNotice.css'
import { useText } from '#client/chat/availability/copy.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useTimeZone } from '#client/tasks/shared/useTimeZone.ts'
import { RiridaMoon } from '#client/ui/icons/RiridaMoon.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { clockIn } from '#common/core/text/timeZones.ts'

/** When people mostly do not work. */
const isLate = (time: string) => time < '08:00' || time >= '20:00'

/** Says that it is evening or night where the other person is, unless it is the same time here. */
export default function LateHours({ person }: { person: NonNullable<Conversation['otherParticipant']> }) {
  const t = useText()
  const { formatDate } = useDates()
  const own = useTimeZone()
  const now = new Date(useMinute() * 60_000)
  const timeZone = useMemberDirectory().members.find(({ email }) => email === person.email)?.timezone
  if (!timeZone || !isTimeZone(timeZone)) return null
  const { time } = clockIn(timeZone, now)
  if (!isLate(time) || time === clockIn(own, now).time) return null
  return (
    <output className="focus-notice" data-kind="quiet-hours">
      <RiridaMoon size={16} aria-hidden />
      <p>
        {t(
          "It's {0} for {1}.",
          formatDate(now, { hour: '2-digit', minute: '2-digit', timeZone }),
          userDisplayName(person, person.email),
        )}
      </p>
    </output>
  )
}
