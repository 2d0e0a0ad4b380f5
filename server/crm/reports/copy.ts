import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} may not take data out of the CRM.': [
    '{0} اجازهٔ خروجی گرفتن از داده‌های مشتریان را ندارد.',
    '{0} CRM verilerini dışa aktaramaz.',
  ],
  'There is room for {0} report jobs with files or dates to come. Stop one or revoke its files first.': [
    'برای {0} کار گزارش که فایل یا نوبت آینده دارند جا هست. نخست یکی را متوقف یا فایل‌هایش را لغو کنید.',
    'Dosyası veya sonraki tarihi olan {0} rapor işi için yer var. Önce birini durdurun veya dosyalarını iptal edin.',
  ],
  'This file has ended, or is not for you.': [
    'مهلت این فایل تمام شده یا برای شما نیست.',
    'Bu dosyanın süresi doldu veya size ait değil.',
  ],
  'A CRM report is ready': ['یک گزارش مشتریان آماده است', 'Bir CRM raporu hazır'],
  'A CRM report could not be made': ['گزارش مشتریان ساخته نشد', 'Bir CRM raporu hazırlanamadı'],
  'A scheduled CRM report has ended': [
    'یک گزارش زمان‌بندی‌شدهٔ مشتریان پایان یافت',
    'Zamanlanmış bir CRM raporu sona erdi',
  ],
  'Its segment or saved view has gone.': [
    'بخش یا نمای ذخیره‌شدهٔ آن دیگر نیست.',
    'Segmenti veya kayıtlı görünümü artık yok.',
  ],
  'Its maker has left or may no longer export.': [
    'سازندهٔ آن رفته است یا دیگر اجازهٔ خروجی گرفتن ندارد.',
    'Hazırlayan kişi ayrıldı veya artık dışa aktaramaz.',
  ],
  'It would be larger than {0} MB.': ['حجم آن بیش از {0} مگابایت می‌شد.', '{0} MB’den büyük olurdu.'],
  'It asks for something that you may not see.': [
    'چیزی را می‌خواهد که شما اجازهٔ دیدنش را ندارید.',
    'Görme izniniz olmayan bir şeyi soruyor.',
  ],
})
