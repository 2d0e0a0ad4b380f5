export const requests = {
  DOC: ['New document', 'سند تازه', 'Yeni belge'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
