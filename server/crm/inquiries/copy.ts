import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Inquiry from the website': ['پیامی از وب‌سایت', 'Web sitesinden talep'],
  '{0} has written. Make a lead or ticket of it.': [
    '{0} نوشته است. از آن سرنخ یا درخواست پشتیبانی بسازید.',
    '{0} yazdı. Bundan bir aday veya destek talebi oluşturun.',
  ],
  'What {0} has written is no longer yours.': [
    'آنچه {0} نوشته است دیگر با شما نیست.',
    '{0} adlı kişinin talebi başkasına verildi.',
  ],
  'A lead or ticket was made of this already.': [
    'از این پیش‌تر سرنخ یا درخواست پشتیبانی ساخته شده است.',
    'Bundan zaten bir aday veya destek talebi oluşturuldu.',
  ],
  'This inquiry is no longer yours.': ['این پیام دیگر با شما نیست.', 'Bu talep artık sizde değil.'],
  'Another workspace has this inquiry. Revoke that first.': [
    'این پیام با ورکاسپیس دیگری است. نخست آن را پس بگیرید.',
    'Bu talep başka bir çalışma alanında. Önce oradan geri alın.',
  ],
  'This person does not manage the CRM of that workspace.': [
    'این فرد مدیر بخش مشتریان آن ورکاسپیس نیست.',
    'Bu kişi o çalışma alanının CRM’ini yönetmiyor.',
  ],
  'Passed a message from the website on': [
    'پیامی از وب‌سایت را به کس دیگری سپرد',
    'Web sitesinden gelen bir mesajı başkasına devretti',
  ],
  'Took a message from the website back': ['پیامی از وب‌سایت را پس گرفت', 'Web sitesinden gelen bir mesajı geri aldı'],
})
