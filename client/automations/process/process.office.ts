import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [{ key: 'process', title: ['Process Creator', 'فرایندساز', 'Süreç tasarımcısı'], order: 60 }],
  isShown: access => access.canAccessApp('automations'),
  load: () => import('#client/automations/process/ProcessCreator.tsx'),
} satisfies OfficePage
