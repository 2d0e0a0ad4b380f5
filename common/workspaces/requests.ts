export const requests = {
  TEAM: ['New team', 'تیم جدید', 'Yeni ekip'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
