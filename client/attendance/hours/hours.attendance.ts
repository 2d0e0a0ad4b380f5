import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

export default {
  key: 'hours',
  title: ['Hours', 'ساعت‌های کار', 'Çalışma saatleri'],
  order: 40,
  load: () => import('#client/attendance/hours/Hours.tsx'),
} satisfies AttendanceSection
