import { AttendanceFrame } from '#client/attendance/AttendanceFrame.tsx'

export default function AttendanceOfOffice() {
  return <AttendanceFrame embeddedOffice />
}
