export const requests = { CHAT_MESSAGE: ['Message', 'پیام', 'Mesaj'] } as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
