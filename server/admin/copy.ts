import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'The owner of this workspace has turned the assistant off.': [
    'مالک این ورکاسپیس دستیار را خاموش کرده است.',
    'Bu çalışma alanının sahibi asistanı kapattı.',
  ],
  'The assistant has answered as often as this workspace allows each month.': [
    'دستیار این ماه به اندازه‌ای که این ورکاسپیس اجازه می‌دهد پاسخ داده است.',
    'Asistan bu ay, bu çalışma alanının izin verdiği kadar yanıt verdi.',
  ],
  'The mail server does not answer.': ['سرور ایمیل پاسخ نمی‌دهد.', 'E-posta sunucusu yanıt vermiyor.'],
  'The mail server refused: {0}.': ['سرور ایمیل نپذیرفت: {0}.', 'E-posta sunucusu reddetti: {0}.'],
  'Enter the sender, the server and its port.': [
    'فرستنده، سرور و درگاه آن را وارد کنید.',
    'Göndereni, sunucuyu ve bağlantı noktasını girin.',
  ],
  'Enter the password of the mail server.': [
    'رمز عبور سرور ایمیل را وارد کنید.',
    'E-posta sunucusunun şifresini girin.',
  ],
  'This workspace has no mail server yet.': [
    'این ورکاسپیس هنوز سرور ایمیل ندارد.',
    'Bu çalışma alanının henüz e-posta sunucusu yok.',
  ],
  'A test from {0}': ['پیامی آزمایشی از {0}', '{0} için bir deneme'],
  'Mails of this workspace reach you from this address.': [
    'ایمیل‌های این ورکاسپیس از این نشانی به شما می‌رسد.',
    'Bu çalışma alanının e-postaları size bu adresten ulaşır.',
  ],
})
