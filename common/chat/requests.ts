export const requests = {
  CHAT_MESSAGE: ['Message', 'پیام', 'Mesaj'],
  SAVED_REPLY: ['Saved reply', 'پاسخ آماده', 'Hazır yanıt'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
