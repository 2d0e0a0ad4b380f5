import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Remind you of “{0}”: {1}': ['یادآوری «{0}» به شما: {1}', 'Size “{0}” hatırlatılsın: {1}'],
  'Task reminder': ['یادآور تسک', 'Görev hatırlatıcısı'],
  'You can no longer open the task that it was about.': [
    'تسک مربوط به آن را دیگر نمی‌توانید باز کنید.',
    'İlgili görevi artık açamazsınız.',
  ],
  Overdue: ['عقب‌افتاده', 'Gecikmiş'],
  'Due today': ['مهلت امروز', 'Bugün teslim'],
  Reminder: ['یادآور', 'Hatırlatıcı'],
  'Your meeting {0} is starting at {1}': ['جلسه «{0}» در ساعت {1} شروع می‌شود', '{0} toplantınız başlıyor: saat {1}'],
  'Your meeting {0} is starting at the scheduled time': [
    'جلسه {0} در زمان تعیین‌شده آغاز می‌شود',
    '{0} toplantınız planlanan saatte başlıyor',
  ],
  'Say which task it is about.': ['بگویید درباره کدام تسک است.', 'Hangi görevle ilgili olduğunu belirtin.'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
})
