import { useText } from '#client/calendar/events/copy.ts'
import type { CalendarSource } from '#client/calendar/events/useCalendarSources.ts'
import { useWorkspaceCalendar } from '#client/core/text/useWorkspaceCalendar.ts'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { RiridaEye } from '#client/ui/icons/RiridaEye.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { Calendar } from '#client/ui/kit/Calendar.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { SidebarPart } from '#client/ui/sidebar/SidebarPart.tsx'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSection } from '#client/ui/sidebar/SidebarSection.tsx'
import type { Day } from '#common/core/days.ts'

interface CalendarSidebarProps {
  /** The day that shows. Nothing where its month shows already. */
  day?: Day
  today: Day
  /** The days that show around it. */
  shown: readonly Day[]
  onShowDay: (day: Day) => void
  sources: readonly CalendarSource[]
  onToggle: (id: string) => void
}

/** A month to turn to another day, and from where things show in the calendar. */
export function CalendarSidebar({ day, today, shown, onShowDay, sources, onToggle }: CalendarSidebarProps) {
  const t = useText()
  const system = useWorkspaceCalendar()
  return (
    <SidebarPart>
      {day && (
        <Calendar
          key={day}
          className={classNames('calendar-small', shown.length > 1 && 'has-band')}
          value={day}
          today={today}
          system={system}
          onSelect={onShowDay}
          dayStyle={date => (shown.length > 1 && shown.includes(date) ? { background: 'var(--rd-hover)' } : {})}
        />
      )}
      {sources.length > 0 && (
        <SidebarSection name="calendar-sources" label={t('Shown')}>
          {sources.map(({ id, name, workspace, isShown }) => (
            <SidebarRow key={id}>
              <button
                type="button"
                aria-pressed={isShown}
                className={isShown ? '' : 'text-muted'}
                onClick={() => onToggle(id)}
              >
                {workspace ? <WorkspaceMark workspace={workspace} /> : <RiridaPlainCalendar size={16} />}
                <SidebarRowLabel>{name}</SidebarRowLabel>
                <span className="calendar-eye">{isShown ? <RiridaEye size={14} /> : <RiridaEyeOff size={14} />}</span>
              </button>
            </SidebarRow>
          ))}
        </SidebarSection>
      )}
    </SidebarPart>
  )
}
