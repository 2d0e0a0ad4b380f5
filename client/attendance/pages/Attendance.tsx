import { AttendanceFrame } from '#client/attendance/AttendanceFrame.tsx'

export default function Attendance() {
  return <AttendanceFrame />
}
