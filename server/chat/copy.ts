import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} asks you to see to this: {1}': [
    '{0} از شما می‌خواهد به این رسیدگی کنید: {1}',
    '{0} bununla ilgilenmenizi istiyor: {1}',
  ],
  'Only somebody who reads this conversation can see to its messages.': [
    'فقط کسی که این گفتگو را می‌خواند می‌تواند به پیام‌های آن رسیدگی کند.',
    'Yalnızca bu sohbeti okuyan biri mesajlarıyla ilgilenebilir.',
  ],
  'Message assigned to you': ['پیامی به شما سپرده شد', 'Size bir mesaj atandı'],
  'Options must be different.': ['گزینه‌ها باید متفاوت باشند.', 'Seçenekler farklı olmalı.'],
  'This poll is closed.': ['این نظرسنجی بسته شده است.', 'Bu anket kapandı.'],
  'There is no such answer.': ['چنین پاسخی وجود ندارد.', 'Böyle bir yanıt yok.'],
  'Message reminder': ['یادآور پیام', 'Mesaj hatırlatıcısı'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
  'The message is empty.': ['پیام خالی است.', 'Mesaj boş.'],
  'Messages cannot be changed seven days after they are seen.': [
    'پیام‌ها را هفت روز پس از دیده شدن نمی‌توان تغییر داد.',
    'Mesajlar görüldükten yedi gün sonra değiştirilemez.',
  ],
  'A poll stays as it was asked.': ['نظرسنجی همان‌طور که پرسیده شده می‌ماند.', 'Anket sorulduğu gibi kalır.'],
})
