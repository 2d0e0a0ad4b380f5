import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'New view': ['نمای جدید', 'Yeni görünüm'],
  'Whose tasks it shows': ['تسک‌های کجا را نشان می‌دهد', 'Hangi görevleri gösterir'],
  'Tasks of {0}': ['تسک‌های {0}', '{0} görevleri'],
  'Actual view appearance': ['ظاهر واقعی نما', 'Görünümün gerçek hâli'],
  'Uses the same interface as the saved view. Example content is for preview only and is never created.': [
    'همان رابط نمای ذخیره‌شده است. محتوای نمونه فقط برای پیش‌نمایش است و هرگز ساخته نمی‌شود.',
    'Kayıtlı görünümle aynı arayüzdür. Örnek içerik yalnızca önizleme içindir ve asla oluşturulmaz.',
  ],
  'This is the actual empty map state. Tasks appear here once they have a location.': [
    'نقشهٔ خالی واقعاً همین شکل است. تسک‌ها وقتی مکان داشته باشند اینجا دیده می‌شوند.',
    'Boş haritanın gerçek hâli budur. Görevler bir konumları olunca burada görünür.',
  ],
  'Review the request': ['بررسی درخواست', 'Talebi incele'],
  'Prepare the plan': ['آماده‌سازی برنامه', 'Planı hazırla'],
  'Final review': ['بازبینی نهایی', 'Son inceleme'],
})
