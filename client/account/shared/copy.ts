import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'What is your name?': ['نام شما چیست؟', 'Adınız nedir?'],
  'Your colleagues see it wherever you work together.': [
    'همکارانتان هر جا که با هم کار می‌کنید آن را می‌بینند.',
    'İş arkadaşlarınız birlikte çalıştığınız her yerde onu görür.',
  ],
  'Full name': ['نام و نام خانوادگی', 'Ad soyad'],
  Later: ['بعداً', 'Sonra'],
  'Not everything has been sent': ['همه چیز ارسال نشده است', 'Her şey gönderilmedi'],
  'This is only on this device, and is deleted when you sign out:': [
    'این‌ها فقط روی همین دستگاه هستند و با خروج پاک می‌شوند:',
    'Bunlar yalnızca bu cihazda duruyor ve oturumu kapatınca silinir:',
  ],
  Stay: ['می‌مانم', 'Kal'],
  'Sign out and delete': ['خروج و حذف', 'Oturumu kapat ve sil'],
  Comment: ['نظر', 'Yorum'],
  Document: ['سند', 'Belge'],
  Board: ['برد', 'Pano'],
})
