import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

export default {
  key: 'team',
  title: ['Team', 'تیم', 'Ekip'],
  order: 10,
  load: () => import('#client/attendance/team/TeamPresence.tsx'),
} satisfies AttendanceSection
