import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Somebody has published another version of the policy. Please review it again.': [
    'کسی این قواعد را تغییر داده است. لطفاً دوباره بررسی کنید.',
    'Biri kuralı bu arada değiştirdi. Lütfen yeniden bakın.',
  ],
  'This hold has been released already.': ['این منع پیش‌تر برداشته شده است.', 'Bu silme yasağı zaten kaldırılmış.'],
  'This customer, the policy or a hold has changed since you reviewed the erasure. Please review it again.': [
    'در این میان مشتری، قواعد یا یک منع حذف تغییر کرده است. لطفاً دوباره بررسی کنید.',
    'Müşteri, kural veya bir silme yasağı bu arada değişti. Lütfen yeniden bakın.',
  ],
  'This customer can not be erased now.': ['این مشتری را اکنون نمی‌توان پاک کرد.', 'Bu müşteri şimdi silinemez.'],
  'Erased customers may be back, since this database is older than the journal. Apply the journal again first.': [
    'این پایگاه داده از فهرست پاک‌شده‌ها قدیمی‌تر است و شاید مشتریان پاک‌شده برگشته باشند. نخست فهرست را دوباره اعمال کنید.',
    'Bu veritabanı günlükten eski, silinen müşteriler geri gelmiş olabilir. Önce günlüğü yeniden uygulayın.',
  ],
  'The server has no last entry of this journal. Whoever runs it has to set ERASURE_ANCHORS first.': [
    'سرور آخرین وضعیت این فهرست را ندارد. مدیر سرور باید نخست ERASURE_ANCHORS را تنظیم کند.',
    'Sunucuda günlüğün son kaydı yok. Sunucuyu yöneten kişi önce ERASURE_ANCHORS ayarını yapmalı.',
  ],
  'This is no signed page of this workspace’s erasure journal.': [
    'این فایل، صفحه‌ای از فهرست پاک‌شده‌های این ورکاسپیس نیست.',
    'Bu, bu çalışma alanının silme günlüğünden bir sayfa değil.',
  ],
  'An earlier page of the journal is missing. Apply the pages in order.': [
    'صفحه‌ای پیش از این جا افتاده است. صفحه‌ها را به ترتیب اعمال کنید.',
    'Günlüğün önceki bir sayfası eksik. Sayfaları sırayla uygulayın.',
  ],
  'This page is newer than the last entry of the journal that the server has.': [
    'این صفحه از آخرین وضعیتی که سرور از فهرست دارد تازه‌تر است.',
    'Bu sayfa, sunucudaki son günlük kaydından daha yeni.',
  ],
})
