export const requests = {
  REGISTRATION: ['Official number', 'شمارهٔ رسمی', 'Resmî numara'],
  REFERENCE_IMPORT: ['Historical references', 'شماره‌های پیشین', 'Geçmiş numaralar'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
