export const requests = {
  FOCUS: ['Focus time', 'زمان تمرکز', 'Odaklanma süresi'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
