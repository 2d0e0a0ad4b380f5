import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Automatic logout': ['خروج خودکار', 'Otomatik çıkış'],
  'A visible Ririda page with focus counts as active, including reading and editing.': [
    'صفحه قابل مشاهده ریریدا که در فوکوس است، از جمله هنگام خواندن و ویرایش، فعال محسوب می‌شود.',
    'Görünür ve odakta olan bir Ririda sayfası, okurken ve düzenlerken de etkin sayılır.',
  ],
  'Loading logout policy…': ['در حال بارگذاری سیاست خروج…', 'Çıkış politikası yükleniyor…'],
  'Logout policy saved.': ['سیاست خروج ذخیره شد.', 'Çıkış politikası kaydedildi.'],
  'Web inactivity': ['عدم فعالیت در وب', 'Web’de etkinsizlik'],
  'Web time unit': ['واحد زمان وب', 'Web zaman birimi'],
  'Mobile inactivity': ['عدم فعالیت در موبایل', 'Mobilde etkinsizlik'],
  'Mobile time unit': ['واحد زمان موبایل', 'Mobil zaman birimi'],
  'Save logout policy': ['ذخیره سیاست خروج', 'Çıkış politikasını kaydet'],
  'Use defaults': ['استفاده از پیش‌فرض‌ها', 'Varsayılanları kullan'],
  'The platform owner or a security operator can change this policy.': [
    'مالک پلتفرم یا مسئول امنیت می‌تواند این سیاست را تغییر دهد.',
    'Bu politikayı platform sahibi ya da bir güvenlik sorumlusu değiştirebilir.',
  ],
  'Applies to current and new sessions. A shorter limit can sign out sessions already inactive for that long.': [
    'برای نشست‌های فعلی و تازه اعمال می‌شود. محدودیت کوتاه‌تر می‌تواند نشست‌هایی را که همین مدت غیرفعال بوده‌اند ببندد.',
    'Şimdiki ve yeni oturumlar için geçerlidir. Daha kısa bir süre, o kadar zamandır etkin olmayan oturumları kapatabilir.',
  ],
  'Enter a time from one minute to 30 days.': [
    'زمانی از یک دقیقه تا ۳۰ روز وارد کنید.',
    'Bir dakika ile 30 gün arasında bir süre girin.',
  ],
  Minutes: ['دقیقه', 'Dakika'],
  Hours: ['ساعت', 'Saat'],
  Days: ['روز', 'Gün'],
  Weeks: ['هفته', 'Hafta'],
})
