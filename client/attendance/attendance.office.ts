import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [{ key: 'hr', title: ['Attendance', 'حضور و غیاب', 'Katılım'], order: 70 }],
  isShown: access => access.canAccessApp('rollcall'),
  load: () => import('#client/attendance/AttendanceOfOffice.tsx'),
} satisfies OfficePage
