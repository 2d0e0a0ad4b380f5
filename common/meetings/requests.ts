export const requests = {
  MEETING: ['New meeting', 'جلسهٔ جدید', 'Yeni toplantı'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
