import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Your figures can go to {0} addresses in all. End another delivery first.': [
    'عددهای شما در مجموع به {0} نشانی فرستاده می‌شود. نخست ارسال دیگری را پایان دهید.',
    'Sayılarınız toplam {0} adrese gidebilir. Önce başka bir gönderimi sonlandırın.',
  ],
  '{0} no longer wants these emails.': ['{0} دیگر این ایمیل‌ها را نمی‌خواهد.', '{0} artık bu e-postaları istemiyor.'],

  '{0} executive dashboard': ['داشبورد مدیریتی {0}', '{0} yönetici panosu'],
  'How the work stands in {0}, as {1} sees it.': [
    'وضعیت کار در {0}، آن‌گونه که {1} می‌بیند.',
    '{1} açısından {0} içindeki işlerin durumu.',
  ],
  'Open: {0}': ['باز: {0}', 'Açık: {0}'],
  'Overdue: {0}': ['عقب‌افتاده: {0}', 'Gecikmiş: {0}'],
  'Due today: {0}': ['سررسید امروز: {0}', 'Bugün bitecek: {0}'],
  'Meetings in the next seven days: {0}': ['جلسه‌های هفت روز آینده: {0}', 'Gelecek yedi gündeki toplantılar: {0}'],
  'Completed: {0}': ['انجام‌شده: {0}', 'Tamamlanan: {0}', 'tasks'],
  'The figures that {0} had sent by email come no more': [
    'عددهایی که {0} با ایمیل می‌فرستاد دیگر نمی‌آیند',
    '{0} tarafından e-postayla gönderilen sayılar artık gelmiyor',
  ],
  'Whoever still needs them can schedule them anew.': [
    'هر کس هنوز به آن‌ها نیاز دارد می‌تواند دوباره زمان‌بندی‌شان کند.',
    'Hâlâ ihtiyacı olan herkes bunları yeniden zamanlayabilir.',
  ],
  'Open dashboards': ['باز کردن داشبوردها', 'Panoları aç'],
  'No more of these emails': ['دیگر این ایمیل‌ها را نمی‌خواهم', 'Bu e-postaları artık istemiyorum'],
})
