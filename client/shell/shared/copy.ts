import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn, useText } = defineCopy({
  Apps: ['برنامه‌ها', 'Uygulamalar'],
  Private: ['خصوصی', 'Özel'],
  'Could not load. Retry': ['بارگذاری نشد؛ تلاش دوباره', 'Yüklenemedi. Tekrar dene'],
  'Add to favorites': ['افزودن به موارد دلخواه', 'Favorilere ekle'],
  'Remove from favorites': ['حذف از موارد دلخواه', 'Favorilerden kaldır'],
  'Expand section': ['باز کردن بخش', 'Bölümü genişlet'],
  'Collapse section': ['بستن بخش', 'Bölümü daralt'],
  'Expand {0}': ['باز کردن {0}', '{0} bölümünü genişlet'],
  'Collapse {0}': ['بستن {0}', '{0} bölümünü daralt'],
  '{0} sections': ['بخش‌های {0}', '{0} bölümleri'],
  Sidebar: ['نوار کناری', 'Kenar çubuğu'],
  'Section options': ['گزینه‌های بخش', 'Bölüm seçenekleri'],
  'Allow a new tab to open the app while keeping your call or upload connected.': [
    'برای باز کردن برنامه و ادامه تماس یا بارگذاری، اجازه باز شدن زبانه جدید را بدهید.',
    'Aramanız veya yüklemeniz sürerken uygulamayı açmak için yeni bir sekmeye izin verin.',
  ],
})
