/*
 * Describes the section of shifts, whose page is imported only when load runs.
 */
import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

export default {
  key: 'shifts',
  title: ['Shifts', 'شیفت‌ها', 'Vardiyalar'],
  order: 30,
  opensFor: 'day',
  load: () => import('#client/attendance/shifts/Shifts.tsx'),
} satisfies AttendanceSection
