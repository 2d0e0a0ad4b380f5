import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} may not take data out of the CRM.': [
    '{0} اجازهٔ خروجی گرفتن از داده‌های مشتریان را ندارد.',
    '{0} CRM bilgilerini dışa aktaramaz.',
  ],
  'There is room for {0} report jobs with files or dates to come. Stop one or revoke its files first.': [
    'حداکثر {0} گزارش می‌تواند فایل یا نوبت بعدی داشته باشد. نخست یکی را متوقف یا فایل‌هایش را لغو کنید.',
    'Aynı anda en fazla {0} rapor olabilir. Önce birini durdurun veya dosyalarını iptal edin.',
  ],
  'This file has ended, or is not for you.': [
    'مهلت این فایل تمام شده یا برای شما نیست.',
    'Bu dosyanın süresi doldu ya da size kapalı.',
  ],
  'A CRM report is ready': ['یک گزارش مشتریان آماده است', 'Bir CRM raporu hazır'],
  'A CRM report could not be made': ['گزارش مشتریان ساخته نشد', 'Bir CRM raporu hazırlanamadı'],
  'A scheduled CRM report has ended': ['یک گزارش زمان‌بندی‌شدهٔ مشتریان پایان یافت', 'Düzenli bir CRM raporu durdu'],
  'Its segment or saved view has gone.': ['گروه یا نمای ذخیره‌شدهٔ آن دیگر نیست.', 'Segmenti veya görünümü silinmiş.'],
  'Its maker has left or may no longer export.': [
    'سازندهٔ آن رفته است یا دیگر اجازهٔ خروجی گرفتن ندارد.',
    'Hazırlayan kişi ayrıldı ya da artık dışa aktaramıyor.',
  ],
  'It would be larger than {0} MB.': ['حجم آن بیش از {0} مگابایت می‌شد.', 'Dosya {0} MB’den büyük olur.'],
  'It asks for something that you may not see.': [
    'چیزی را می‌خواهد که شما اجازهٔ دیدنش را ندارید.',
    'Göremediğiniz bir alanı kullanıyor.',
  ],
})
