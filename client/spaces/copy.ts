import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Spaces: ['فضاها', 'Alanlar'],
  'Shared with you': ['به اشتراک گذاشته با شما', 'Sizinle paylaşılanlar'],
  Private: ['خصوصی', 'Özel'],
  'New list': ['لیست جدید', 'Yeni liste'],
  'There is no list yet.': ['هنوز لیستی نیست.', 'Henüz liste yok.'],
  'Lists that you may open appear here.': [
    'لیست‌هایی که اجازهٔ دیدنشان را دارید اینجا می‌آیند.',
    'Açabileceğiniz listeler burada görünür.',
  ],
  'This page could not be loaded.': ['این صفحه بارگذاری نشد.', 'Bu sayfa yüklenemedi.'],
  'Sign out': ['خروج', 'Oturumu kapat'],
})
