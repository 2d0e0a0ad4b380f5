export const requests = {
  SPACE: ['New space', 'فضای جدید', 'Yeni alan'],
  FOLDER: ['New folder', 'پوشهٔ جدید', 'Yeni klasör'],
  LIST: ['New list', 'لیست جدید', 'Yeni liste'],
  PLACE_COPY: ['Copy of a place', 'رونوشت', 'Kopya'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
