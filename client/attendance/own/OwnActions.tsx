import '#client/attendance/own/own.css'
import { AvailabilityMenu } from '#client/attendance/own/AvailabilityMenu.tsx'
import { ClockButton } from '#client/attendance/own/ClockButton.tsx'
import { OkButton } from '#client/attendance/own/OkButton.tsx'
import { AttendanceActions } from '#client/attendance/shared/AttendanceActions.tsx'
import { useWellbeingSettings } from '#client/attendance/shared/useWellbeingSettings.ts'

/** What the person says of their own day. */
export function OwnActions() {
  const { settings } = useWellbeingSettings()
  return (
    <AttendanceActions>
      {settings.enableOkCheckin && <OkButton />}
      <AvailabilityMenu />
      <ClockButton />
    </AttendanceActions>
  )
}
