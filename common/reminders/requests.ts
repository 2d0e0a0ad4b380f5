export const requests = {
  REMINDER: ['Reminder', 'یادآور', 'Hatırlatıcı'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
