import type { OfficePage } from '#client/ui/sections/OfficeTab.ts'

export default {
  tabs: [
    { key: 'chart', title: ['Organization', 'سازمان', 'Organizasyon'], order: 10 },
    { key: 'numbering', title: ['Numbering', 'شماره‌گذاری', 'Numaralandırma'], order: 20 },
    { key: 'registry', title: ['Registers', 'دفاتر ثبت', 'Kayıt defterleri'], order: 30 },
    { key: 'history', title: ['History', 'تاریخچه', 'Geçmiş'], order: 100 },
    { key: 'settings', title: ['Governance', 'تنظیمات اداری', 'Ofis ayarları'], order: 110 },
  ],
  isShown: access => access.officeOrganizationAvailable,
  load: () => import('#client/office/organization/OrganizationWorkspace.tsx'),
} satisfies OfficePage
