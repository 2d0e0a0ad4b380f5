import { type ReactNode, use } from 'react'
import { CalendarContext, TimeZoneContext } from '#client/core/text/useDates.ts'
import { CrmConventionsContext } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { CrmDisplayConventions } from '#common/crm/foundation/display.ts'

const calendars = { persian: 'jalali', gregory: 'gregorian' } as const

interface CrmConventionsProps {
  /** What the person has chosen for the CRM, if anything. */
  value: CrmDisplayConventions | undefined
  children: ReactNode
}

/** Days and times follow what somebody has chosen for the CRM, also in controls that all pages share. */
export function CrmConventions({ value, children }: CrmConventionsProps) {
  const calendar = use(CalendarContext)
  const timeZone = use(TimeZoneContext)
  return (
    <CrmConventionsContext value={value}>
      <CalendarContext value={value ? calendars[value.calendar] : calendar}>
        <TimeZoneContext value={value?.timeZone ?? timeZone}>{children}</TimeZoneContext>
      </CalendarContext>
    </CrmConventionsContext>
  )
}
