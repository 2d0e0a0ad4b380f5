/*
 * Holds the Persian and Turkish texts for saved arrangements, from keeping and opening them to
 * sharing and removing them. Components get a function from useText and hand it the English
 * wording, which is the key here.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian comes first in each pair and Turkish second; both are plain strings, so a swapped pair
 * would still compile. The Turkish text on sharing is no literal translation: it says that people
 * see only the tasks that they could see already. If the rule for sharing changes, the three
 * wordings have to be rewritten together.
 */
export const { useText } = defineCopy({
  'Saved arrangements': ['چیدمان‌های ذخیره‌شده', 'Kayıtlı düzenler'],
  'Keep a reusable arrangement. Sharing it never grants access to the tasks inside.': [
    'چیدمانی برای استفادهٔ دوباره نگه دارید. اشتراک‌گذاری آن هرگز به تسک‌های داخلش دسترسی نمی‌دهد.',
    'Bu düzeni kaydedin ve yeniden kullanın. Paylaştığınız kişiler yalnızca zaten görebildikleri görevleri görür.',
  ],
  'Arrangement name': ['نام چیدمان', 'Düzen adı'],
  'Limit access to invited people': ['محدود به افراد دعوت‌شده', 'Erişimi davet edilen kişilerle sınırla'],
  'Save as an arrangement': ['ذخیره به‌عنوان چیدمان', 'Düzen olarak kaydet'],
  'Changes were not saved. Please try again.': [
    'تغییرات ذخیره نشد. لطفاً دوباره تلاش کنید.',
    'Değişiklikler kaydedilmedi. Lütfen tekrar deneyin.',
  ],
  'Saved arrangements could not be loaded.': ['چیدمان‌های ذخیره‌شده بارگذاری نشدند.', 'Kayıtlı düzenler yüklenemedi.'],
  'Your saved arrangements will appear here.': [
    'چیدمان‌های ذخیره‌شدهٔ شما اینجا می‌آیند.',
    'Kayıtlı düzenleriniz burada görünecek.',
  ],
  'Use arrangement': ['استفاده از چیدمان', 'Düzeni kullan'],
  'Update with my layout': ['به‌روزرسانی با چیدمان من', 'Benim düzenimle güncelle'],
  'Keep at top': ['نگه داشتن در بالا', 'Üstte tut'],
  'Mark as favorite': ['افزودن به علاقه‌مندی‌ها', 'Favori olarak işaretle'],
  'Copy arrangement address': ['کپی نشانی چیدمان', 'Düzen adresini kopyala'],
  'Arrangement access': ['دسترسی چیدمان', 'Düzen erişimi'],
  'Remove arrangement': ['حذف چیدمان', 'Düzeni kaldır'],
  'Remove this arrangement?': ['این چیدمان حذف شود؟', 'Bu düzen kaldırılsın mı?'],
  'Open with this arrangement': ['باز شدن با این چیدمان', 'Bu düzenle aç'],
  'Only I can change this arrangement': ['فقط من این چیدمان را تغییر دهم', 'Bu düzeni yalnızca ben değiştirebilirim'],
  'Opens first': ['چیدمان آغازین', 'İlk açılan'],
  Map: ['نقشه', 'Harita'],
})
