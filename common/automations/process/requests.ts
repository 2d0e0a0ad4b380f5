export const requests = {
  AUTOMATION_PROCESS: ['Process', 'فرایند', 'Süreç'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
