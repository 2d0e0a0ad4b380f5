export const requests = {
  INTERACTION: ['Connection request', 'درخواست اتصال', 'Bağlantı isteği'],
  SHARED_PLACE: ['New folder or list', 'پوشه یا لیست جدید', 'Yeni klasör veya liste'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
