import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Email Integration': ['اتصال ایمیل', 'E-posta entegrasyonu'],
  'Notifications about work in this workspace reach people from your own address. Codes and invitations always come from Ririda.':
    [
      'اعلان‌های کار در این ورکاسپیس از نشانی خودتان به افراد می‌رسد. کدها و دعوت‌نامه‌ها همیشه از ریریدا می‌آیند.',
      'Bu çalışma alanındaki işlerle ilgili bildirimler kendi adresinizden gider. Kodlar ve davetler her zaman Ririda’dan gelir.',
    ],
  'The secure SMTP connection is ready.': ['اتصال امن SMTP آماده است.', 'Güvenli SMTP bağlantısı hazır.'],
  'This mail server refuses the password. Until you enter another one, notifications come from Ririda.': [
    'این سرور ایمیل رمز عبور را نمی‌پذیرد. تا رمز دیگری وارد نکنید، اعلان‌ها از ریریدا می‌آیند.',
    'Bu e-posta sunucusu şifreyi kabul etmiyor. Siz başka bir şifre girene kadar bildirimler Ririda’dan gelir.',
  ],
  'Until you enter a mail server, they come from Ririda too.': [
    'تا سرور ایمیلی وارد نکنید، آن‌ها هم از ریریدا می‌آیند.',
    'Siz bir e-posta sunucusu girene kadar onlar da Ririda’dan gelir.',
  ],
  'Sender name': ['نام فرستنده', 'Gönderen adı'],
  'Sender address': ['نشانی فرستنده', 'Gönderen adresi'],
  'SMTP server': ['سرور SMTP', 'SMTP sunucusu'],
  'Enter the SMTP server.': ['سرور SMTP را وارد کنید.', 'SMTP sunucusunu girin.'],
  Port: ['درگاه', 'Port'],
  'User name': ['نام کاربری', 'Kullanıcı adı'],
  'Stored. Enter another one only to change it.': [
    'ذخیره شده است. فقط برای تغییر، مقدار تازه وارد کنید.',
    'Kayıtlı. Yalnızca değiştirmek için yenisini girin.',
  ],
  'Email integration saved': ['اتصال ایمیل ذخیره شد', 'E-posta entegrasyonu kaydedildi'],
  'Send test email': ['ارسال ایمیل آزمایشی', 'Deneme e-postası gönder'],
  'Test email sent': ['ایمیل آزمایشی فرستاده شد', 'Deneme e-postası gönderildi'],
  'A real SMTP message was accepted for {0}.': [
    'یک پیام واقعی SMTP برای {0} پذیرفته شد.',
    '{0} adresine deneme e-postası gönderildi.',
  ],
  'Test email was not sent': ['ایمیل آزمایشی فرستاده نشد', 'Deneme e-postası gönderilmedi'],
  'The mail server was not removed': ['سرور ایمیل حذف نشد', 'E-posta sunucusu kaldırılmadı'],
  'Remove mail server': ['حذف سرور ایمیل', 'E-posta sunucusunu kaldır'],
})
