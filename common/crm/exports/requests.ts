export const requests = {
  CRM_EXPORT: ['CSV export', 'خروجی CSV', 'CSV dosyası'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
