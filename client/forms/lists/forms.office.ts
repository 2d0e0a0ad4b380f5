import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [{ key: 'forms', title: ['Forms', 'فرم‌ها', 'Formlar'], order: 40 }],
  isShown: access => access.canAccessApp('forms'),
  load: () => import('#client/forms/lists/FormList.tsx'),
} satisfies OfficePage
