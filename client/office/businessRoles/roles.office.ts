/*
 * Registers the business roles tab of the office pages and loads its screen through a dynamic
 * import.
 */
import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [{ key: 'roles', title: ['Business roles', 'نقش‌های سازمانی', 'İş rolleri'], order: 90 }],
  // Both conditions must hold.
  isShown: ({ businessRolesAvailable, canOpenOwnerSettings }) => businessRolesAvailable && canOpenOwnerSettings,
  load: () => import('#client/office/businessRoles/BusinessRolesSettings.tsx'),
} satisfies OfficePage
