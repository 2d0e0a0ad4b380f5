import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Notifications reach you here.': ['اعلان‌ها اینجا به شما می‌رسند.', 'Bildirimler size buradan ulaşıyor.'],
  'Automation: {0}': ['اتوماسیون: {0}', 'Otomasyon: {0}'],
  'A test from Ririda': ['آزمایشی از ریریدا', 'Ririda’dan bir deneme'],
  '{0} new notifications': ['{0} اعلان تازه', '{0} yeni bildirim'],
  'Your focus time is over': ['زمان تمرکز شما تمام شد', 'Odaklanma süreniz bitti'],
  '{0} notifications have waited for you': ['{0} اعلان منتظر شما بوده است', '{0} bildirim sizi bekledi'],
  '“{0}” refuses the password of this workspace': [
    '«{0}» رمز عبور این ورکاسپیس را نمی‌پذیرد',
    '“{0}” bu çalışma alanının şifresini kabul etmiyor',
  ],
  'It sends no notifications until somebody enters another one.': [
    'تا کسی رمز دیگری وارد نکند، اعلانی از آن فرستاده نمی‌شود.',
    'Biri başka bir şifre girene kadar oradan bildirim gönderilmez.',
  ],
  'Please answer on your page: nobody reads replies to this email.': [
    'لطفاً در صفحهٔ خود پاسخ دهید: کسی پاسخ‌های این ایمیل را نمی‌خواند.',
    'Lütfen sayfanızda yanıtlayın: bu e-postaya verilen yanıtları kimse okumaz.',
  ],
  'Open call': ['باز کردن تماس', 'Aramayı aç'],
  Dismiss: ['بستن', 'Kapat'],
  'Open your page': ['باز کردن صفحهٔ شما', 'Sayfanızı açın'],
  'News from {0}': ['خبرهای {0}', '{0} haberleri'],
  'Open Ririda': ['باز کردن ریریدا', 'Ririda’yı aç'],
  'This device takes no notifications yet.': ['این دستگاه هنوز اعلانی نمی‌گیرد.', 'Bu cihaz henüz bildirim almıyor.'],
  'The push service of this device refuses messages from this server.': [
    'سرویس اعلان این دستگاه پیام‌های این سرور را نمی‌پذیرد.',
    'Bu cihazın bildirim hizmeti bu sunucunun mesajlarını kabul etmiyor.',
  ],
  'The push service of this device does not answer. Please try again later.': [
    'سرویس اعلان این دستگاه پاسخ نمی‌دهد. لطفاً بعداً دوباره امتحان کنید.',
    'Bu cihazın bildirim hizmeti yanıt vermiyor. Lütfen daha sonra yeniden deneyin.',
  ],
  'This server can not send notifications in this way yet.': [
    'این سرور هنوز نمی‌تواند از این راه اعلان بفرستد.',
    'Bu sunucu henüz bu yolla bildirim gönderemiyor.',
  ],
  'Your workspace has used up its text messages of this month.': [
    'پیامک‌های این ماه ورکاسپیس شما تمام شده است.',
    'Çalışma alanınızın bu ayki SMS hakkı doldu.',
  ],
  'Please verify your email address first.': [
    'لطفاً نخست نشانی ایمیل خود را تأیید کنید.',
    'Lütfen önce e-posta adresinizi doğrulayın.',
  ],
  'Please verify your mobile number first.': [
    'لطفاً نخست شمارهٔ موبایل خود را تأیید کنید.',
    'Lütfen önce cep telefonu numaranızı doğrulayın.',
  ],
})
