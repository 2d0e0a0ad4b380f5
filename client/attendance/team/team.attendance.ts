import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'
import TeamPresence from '#client/attendance/team/TeamPresence.tsx'

export default {
  key: 'team',
  title: ['Team', 'تیم', 'Ekip'],
  order: 10,
  // It comes with the page, which people open for this.
  load: () => Promise.resolve({ default: TeamPresence }),
} satisfies AttendanceSection
