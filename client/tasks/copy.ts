import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Spaces: ['فضاها', 'Alanlar'],
  Title: ['عنوان', 'Başlık'],
  Status: ['وضعیت', 'Durum'],
  'Open {0}': ['باز کردن {0}', '{0} görevini aç'],
  'New task': ['تسک جدید', 'Yeni görev'],
  '{0} of {1} done': ['{0} از {1} انجام‌شده', '{0}/{1} tamamlandı'],
  'Your changes are kept on this device and sent when the connection returns.': [
    'تغییرهای شما روی این دستگاه می‌مانند و با برگشتن اتصال فرستاده می‌شوند.',
    'Değişiklikleriniz bu cihazda saklanıyor ve bağlantı gelince gönderilecek.',
  ],
  'This list is ready for its first task': ['این لیست آمادهٔ اولین تسک است', 'Bu liste ilk görevi için hazır'],
  'There is no task yet.': ['هنوز تسکی نیست.', 'Henüz görev yok.'],
  'This list is not here': ['این لیست اینجا نیست', 'Bu liste burada değil'],
  'It was deleted, or you may not see it any more.': [
    'حذف شده، یا دیگر اجازهٔ دیدنش را ندارید.',
    'Silinmiş ya da artık görme izniniz yok.',
  ],
  'Back to the spaces': ['بازگشت به فضاها', 'Alanlara dön'],
})
