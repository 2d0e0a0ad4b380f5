/** What happens once for each request, with what people call it. Each holds up only the draft or mailbox that it is about. */
export const requests = {
  CONNECTION: ['Mailbox connection request', 'درخواست اتصال صندوق ایمیل', 'Posta kutusu bağlantısı'],
  EMAIL_SYNC: ['Automatic receive settings request', 'درخواست تنظیمات دریافت خودکار', 'Gelen e-posta ayarları'],
  MAIL_EXPERIENCE: ['Personal mail organization request', 'درخواست مرتب‌سازی شخصی ایمیل', 'E-postaları düzenleme'],
  ALIAS: ['Original sending alias approval', 'تأیید نام مستعار ارسال', 'Gönderen adresi onayı'],
  OAUTH: ['Original mailbox authorization', 'مجوز صندوق ایمیل', 'Posta kutusu yetkilendirmesi'],
  SENDER_REQUEST: ['Sender verification request', 'درخواست تأیید فرستنده', 'Gönderen doğrulama isteği'],
  SENDER_CONFIRM: ['Sender code confirmation', 'تأیید کد فرستنده', 'Gönderen kodu onayı'],
  DRAFT: ['Email draft request', 'درخواست پیش‌نویس ایمیل', 'E-posta taslağı isteği'],
  SEND: ['Email queue request', 'درخواست صف ارسال ایمیل', 'E-posta kuyruğu isteği'],
  OUTBOX_CANCEL: ['Queued email cancellation', 'لغو ایمیل در صف', 'Kuyruktaki e-postanın iptali'],
  MAILBOX_OPERATION: ['Mail server request', 'درخواست از سرور ایمیل', 'E-posta sunucusu isteği'],
  HOSTED_DOMAIN: ['Email domain request', 'درخواست دامنهٔ ایمیل', 'E-posta alan adı'],
  HOSTING_OPERATION: ['Hosted address request', 'درخواست نشانی ایمیل', 'Barındırılan adres isteği'],
} as const

type Own = typeof requests
declare module '#common/core/requests.ts' {
  interface RequestFamilies extends Own {}
}
