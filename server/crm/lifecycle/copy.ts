import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Somebody has published another version of the policy. Please review it again.': [
    'کسی نسخهٔ دیگری از سیاست را منتشر کرده است. لطفاً دوباره مرورش کنید.',
    'Birisi politikanın başka bir sürümünü yayımladı. Lütfen yeniden inceleyin.',
  ],
  'This hold has been released already.': ['این نگهداری پیش‌تر آزاد شده است.', 'Bu saklama zaten kaldırılmış.'],
  'This customer, the policy or a hold has changed since you reviewed the erasure. Please review it again.': [
    'مشتری، سیاست یا یک نگهداری پس از بازبینی شما تغییر کرده است. لطفاً دوباره بازبینی کنید.',
    'Siz inceledikten sonra müşteri, politika veya bir saklama değişti. Lütfen yeniden inceleyin.',
  ],
  'This customer can not be erased now.': ['این مشتری اکنون پاک‌شدنی نیست.', 'Bu müşteri şimdi silinemez.'],
  'Erasures are missing in this database. Reapply the retained journal first.': [
    'برخی پاک‌سازی‌ها در این پایگاه داده نیست. نخست دفتر نگهداری‌شده را دوباره اعمال کنید.',
    'Bu veritabanında bazı silmeler eksik. Önce saklanan günlüğü yeniden uygulayın.',
  ],
  'The server has no retained head of this journal. Whoever runs it has to set ERASURE_ANCHORS first.': [
    'سرور نشانی از آخرین وضعیت این دفتر ندارد. گردانندهٔ سرور باید نخست ERASURE_ANCHORS را تنظیم کند.',
    'Sunucuda bu günlüğün saklanan son kaydı yok. Sunucuyu işleten kişi önce ERASURE_ANCHORS ayarını yapmalı.',
  ],
  'This is no signed page of this workspace’s erasure journal.': [
    'این صفحهٔ امضاشده‌ای از دفتر پاک‌سازی این ورکاسپیس نیست.',
    'Bu, bu çalışma alanının silme günlüğünden imzalı bir sayfa değil.',
  ],
  'An earlier page of the journal is missing. Apply the pages in order.': [
    'صفحه‌ای پیش از این جا افتاده است. صفحه‌ها را به ترتیب اعمال کنید.',
    'Günlüğün önceki bir sayfası eksik. Sayfaları sırayla uygulayın.',
  ],
  'This page is newer than the head of the journal that the server retains.': [
    'این صفحه از آخرین وضعیتی که سرور از دفتر نگه داشته تازه‌تر است.',
    'Bu sayfa, sunucunun sakladığı son günlük kaydından daha yeni.',
  ],
})
