export const requests = {
  ROOM: ['New room', 'اتاق تازه', 'Yeni oda'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
