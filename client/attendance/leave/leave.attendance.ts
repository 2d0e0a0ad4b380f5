import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

export default {
  key: 'leave',
  title: ['Leave', 'مرخصی', 'İzin'],
  order: 20,
  opensFor: 'leave_request',
  load: () => import('#client/attendance/leave/LeaveTab.tsx'),
  loadCount: () => import('#client/attendance/leave/LeaveCount.tsx'),
} satisfies AttendanceSection
