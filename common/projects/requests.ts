export const requests = {
  PROJECT_ITEM: ['Project information', 'اطلاعات پروژه', 'Proje bilgisi'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
