import type { AttendanceSection } from '#client/attendance/shared/AttendanceSection.ts'

export default {
  key: 'settings',
  title: ['Settings', 'تنظیمات', 'Ayarlar'],
  order: 60,
  isShown: ({ canManageRollcallSettings }) => canManageRollcallSettings,
  load: () => import('#client/attendance/settings/AttendanceSettings.tsx'),
} satisfies AttendanceSection
