import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Replies: ['پاسخ‌ها', 'Yanıtlar'],
  Unread: ['خوانده‌نشده', 'Okunmamış'],
  Read: ['خوانده‌شده', 'Okundu'],
  'Mark read': ['علامت‌گذاری به‌عنوان خوانده‌شده', 'Okundu olarak işaretle'],
  'Mark unread': ['علامت‌گذاری به‌عنوان خوانده‌نشده', 'Okunmadı olarak işaretle'],
  'The thread was not marked.': ['رشته علامت‌گذاری نشد.', 'Konu işaretlenemedi.'],
  'Loading replies…': ['در حال بارگیری پاسخ‌ها…', 'Yanıtlar yükleniyor…'],
  'Replies could not be loaded.': ['پاسخ‌ها بارگیری نشدند.', 'Yanıtlar yüklenemedi.'],
  "You're all caught up!": ['همه را خوانده‌اید!', 'Her şeyi okudunuz!'],
  "Looks like you don't have any unread replies.": ['پاسخ خوانده‌نشده‌ای ندارید.', 'Okunmamış yanıtınız yok.'],
  'Read old replies': ['خواندن پاسخ‌های قدیمی', 'Eski yanıtları oku'],
  'Threads you have read will appear here.': [
    'رشته‌هایی که خوانده‌اید اینجا نمایش داده می‌شوند.',
    'Okuduğunuz konular burada görünür.',
  ],
  'Choose a thread': ['یک رشته را انتخاب کنید', 'Bir konu seçin'],
  'You read and answer it here.': ['همین‌جا آن را می‌خوانید و پاسخ می‌دهید.', 'Burada okuyup yanıtlarsınız.'],
  'In {0}': ['در {0}', '{0} içinde'],
  '1 participant': ['۱ شرکت‌کننده', '1 katılımcı'],
  '{0} participants': ['{0} شرکت‌کننده', '{0} katılımcı'],
  '1 reply': ['۱ پاسخ', '1 yanıt'],
  '{0} replies': ['{0} پاسخ', '{0} yanıt'],
})
