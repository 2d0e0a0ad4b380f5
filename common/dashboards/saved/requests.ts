export const requests = {
  DASHBOARD: ['New report', 'گزارش تازه', 'Yeni rapor'],
  DASHBOARD_WIDGET: ['Add widget', 'افزودن ویجت', 'Bileşen ekle'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
