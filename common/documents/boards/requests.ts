export const requests = {
  CANVAS: ['New board', 'برد جدید', 'Yeni pano'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
