/**
 * Labels request families in English, Persian and Turkish, and merges them into the shared
 * `RequestFamilies`; `as const` keeps their texts as literal types.
 */
export const requests = {
  REGISTRATION: ['Official number', 'شمارهٔ رسمی', 'Resmî numara'],
  REFERENCE_IMPORT: ['Historical references', 'شماره‌های پیشین', 'Geçmiş numaralar'],
  UNIT: ['Unit', 'واحد', 'Birim'],
  SERIES: ['Numbering series', 'سری شماره‌گذاری', 'Numaralandırma serisi'],
  BUSINESS_ROLE: ['New business role', 'نقش سازمانی جدید', 'Yeni iş rolü'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
