import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  // The page
  Spaces: ['فضاها', 'Alanlar'],
  'Shared with you': ['به اشتراک گذاشته با شما', 'Sizinle paylaşılanlar'],
  Private: ['خصوصی', 'Özel'],
  'There is no list yet.': ['هنوز لیستی نیست.', 'Henüz liste yok.'],
  'Lists that you may open appear here.': [
    'لیست‌هایی که اجازهٔ دیدنشان را دارید اینجا می‌آیند.',
    'Açabileceğiniz listeler burada görünür.',
  ],
  'This page could not be loaded.': ['این صفحه بارگذاری نشد.', 'Bu sayfa yüklenemedi.'],

  // The tree
  '{0} menu': ['منوی {0}', '{0} menüsü'],
  'All Tasks': ['همه کارها', 'Tüm Görevler'],
  'Shared with me': ['اشتراک‌شده با من', 'Benimle paylaşılanlar'],
  'There are no spaces yet.': ['هنوز فضایی نیست.', 'Henüz alan yok.'],
  'Could not load. Retry': ['بارگذاری نشد؛ تلاش دوباره', 'Yüklenemedi. Tekrar dene'],
  'Nothing here yet.': ['هنوز چیزی اینجا نیست.', 'Burada henüz bir şey yok.'],
  'Nothing here yet. Add a list.': [
    'هنوز چیزی اینجا نیست. لیستی اضافه کنید.',
    'Burada henüz bir şey yok. Bir liste ekleyin.',
  ],
  'New list': ['لیست جدید', 'Yeni liste'],
  'Add a list to {0}': ['افزودن لیست به {0}', '{0} alanına liste ekle'],
  'Show hidden spaces': ['نمایش فضاهای پنهان', 'Gizli alanları göster'],
  'Create Space': ['ایجاد فضا', 'Alan oluştur'],
})
