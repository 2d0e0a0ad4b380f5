export const requests = {
  CLIP_SHARE: ['Shared clips', 'کلیپ‌های به‌اشتراک‌گذاشته', 'Paylaşılan klipler'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
