import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  '; ': ['؛ ', '; '],
  '123 Main St, City': ['خیابان اصلی ۱۲۳، شهر', 'Ana Cadde 123, Şehir'],
  '{0} h': ['{0} ساعت', '{0} sa'],
  '{0} to {1}': ['{0} تا {1}', '{0} - {1}'],
  'Contributing Tasks:': ['تسک‌های مؤثر:', 'Katkıda bulunan görevler:'],
  'Could not load workload': ['بار کاری بارگذاری نشد', 'İş yükü yüklenemedi'],
  'Edit Location': ['ویرایش مکان', 'Konumu düzenle'],
  'Give a task a location with a pin, and it stands here.': [
    'به تسکی مکانی با مختصات بدهید تا اینجا دیده شود.',
    'Bir göreve koordinatlı bir konum verin, burada görünür.',
  ],
  'Give tasks people and dates, and their hours stand here.': [
    'برای تسک‌ها مسئول و تاریخ بگذارید تا ساعت‌هایشان اینجا دیده شود.',
    'Görevlere kişi ve tarih verin, saatleri burada görünür.',
  ],
  Latitude: ['عرض جغرافیایی', 'Enlem'],
  'Latitude goes from -90 to 90, and longitude from -180 to 180.': [
    'عرض جغرافیایی از ۹۰- تا ۹۰ و طول جغرافیایی از ۱۸۰- تا ۱۸۰ است.',
    'Enlem -90 ile 90, boylam -180 ile 180 arasındadır.',
  ],
  'Load of {0}': ['بار کاری {0}', '{0} iş yükü'],
  'Loading activity': ['در حال بارگذاری فعالیت', 'Etkinlik yükleniyor'],
  'Loading workload': ['در حال بارگذاری بار کاری', 'İş yükü yükleniyor'],
  'Location update failed': ['به‌روزرسانی مکان ناموفق بود', 'Konum güncellenemedi'],
  'Location saved': ['مکان ذخیره شد', 'Konum kaydedildi'],
  Longitude: ['طول جغرافیایی', 'Boylam'],
  'No activity yet. Start by creating tasks!': [
    'هنوز فعالیتی نیست. با ساختن تسک شروع کنید!',
    'Henüz etkinlik yok. Görev oluşturarak başlayın!',
  ],
  'No assignments in this time range': ['در این بازه کاری به کسی سپرده نشده است', 'Bu zaman aralığında atama yok'],
  'No tasks with locations yet': ['هنوز تسکی با مکان نیست', 'Henüz konumu olan görev yok'],
  'No estimate': ['بدون برآورد', 'Tahmin yok'],
  'No estimates': ['بدون برآورد', 'Tahmin yok'],
  'Some of these tasks have no estimate.': [
    'بعضی از این تسک‌ها برآورد زمان ندارند.',
    'Bu görevlerin bazılarının süre tahmini yok.',
  ],
  'Save Location': ['ذخیرهٔ مکان', 'Konumu kaydet'],
  'Tasks ({0})': ['تسک‌ها ({0})', 'Görevler ({0})'],
  'Team Workload': ['بار کاری تیم', 'Ekip iş yükü'],
  'The task location was updated.': ['مکان تسک به‌روز شد.', 'Görevin konumu güncellendi.'],
  'commented: {0}': ['نظر داد: {0}', 'yorum yaptı: {0}'],
  'See it in the planning report': ['دیدن در گزارش برنامه‌ریزی', 'Planlama raporunda gör'],
})
