export const requests = {
  SUPPORT_CASE: ['Question to support', 'پرسش از پشتیبانی', 'Desteğe soru'],
  SUPPORT_MESSAGE: ['Message to support', 'پیام پشتیبانی', 'Destek mesajı'],
  SUPPORT_MOVE: ['Category of a ticket', 'دسته‌بندی تیکت', 'Talep kategorisi'],
  SUPPORT_REPLY: ['Suggested reply', 'پاسخ پیشنهادی', 'Önerilen yanıt'],
  SUPPORT_SIGN_OUT: ['Signing out a requester', 'خروج درخواست‌کننده', 'Talep sahibinin oturumunu kapatma'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
