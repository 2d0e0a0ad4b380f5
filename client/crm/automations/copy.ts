import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'It was done': ['انجام شده بود', 'Yapılmıştı'],
  'It was not done': ['انجام نشده بود', 'Yapılmamıştı'],
  Workflows: ['گردش‌های کار', 'İş akışları'],
  'New workflow': ['گردش کار جدید', 'Yeni iş akışı'],
  'No CRM workflows yet.': ['هنوز گردش کاری نیست.', 'Henüz CRM iş akışı yok.'],
  'Sales and support follow-ups in Ririda Tasks and Automation.': [
    'پیگیری‌های فروش و پشتیبانی در تسک‌ها و اتوماسیون ریریدا.',
    'Satış ve destek işlerinizi kendiliğinden yaptırın.',
  ],
  'Automated follow-ups': ['پیگیری‌های خودکار', 'Otomatik takipler'],
  'Version {0}': ['نسخهٔ {0}', '{0}. sürüm'],
  'Check again': ['بررسی دوباره', 'Yeniden kontrol et'],
  'Go on all the same': ['با این حال ادامه بده', 'Yine de sürdür'],
  Pause: ['مکث', 'Duraklat'],
  'Go on': ['ادامه', 'Devam et'],
  'I have read these steps. They are done in my name.': [
    'این گام‌ها را خوانده‌ام. به نام من انجام می‌شوند.',
    'Adımları okudum. Benim adıma yapılacaklar.',
  ],
  'You have nothing from which this could leave.': [
    'خط یا صندوق ایمیلی ندارید که این از آن ارسال شود.',
    'Bunu gönderebileceğiniz bir hattınız veya posta kutunuz yok.',
  ],
  'The customer can’t be reached by that, or has not agreed to it.': [
    'مشتری از این راه در دسترس نیست یا با آن موافقت نکرده است.',
    'Müşteriye bu yolla ulaşılamıyor veya buna izin vermedi.',
  ],
  'Stop waiting': ['پایان انتظار', 'Beklemeyi bitir'],
  'Waits until {0}': ['تا {0} منتظر است', '{0} tarihine kadar bekliyor'],
  'End this?': ['پایان داده شود؟', 'Bitirilsin mi?'],
  'Nothing more of it is done. Tasks that it has made stay.': [
    'دیگر کاری از آن انجام نمی‌شود. تسک‌هایی که ساخته است می‌مانند.',
    'Artık hiçbir adımı yapılmaz. Oluşturduğu görevler kalır.',
  ],
  'Keep waiting': ['ادامهٔ انتظار', 'Beklemeyi sürdür'],
  'Resumed after review': ['ادامه پس از بررسی', 'Devam edildi'],
  'Closed after review': ['بسته‌شده پس از بررسی', 'Bitirildi'],
  'Could not do this': ['انجام نشد', 'Bu yapılamadı'],
})
