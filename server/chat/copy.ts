import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Message reminder': ['یادآور پیام', 'Mesaj hatırlatıcısı'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
  'The message is empty.': ['پیام خالی است.', 'Mesaj boş.'],
  'Messages cannot be changed seven days after they are seen.': [
    'پیام‌ها را هفت روز پس از دیده شدن نمی‌توان تغییر داد.',
    'Mesajlar görüldükten yedi gün sonra değiştirilemez.',
  ],
  'A poll stays as it was asked.': ['نظرسنجی همان‌طور که پرسیده شده می‌ماند.', 'Anket sorulduğu gibi kalır.'],
})
