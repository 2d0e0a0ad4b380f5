import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'People have filled this in already. For values of another type, add a property.': [
    'این ویژگی پیش‌تر پر شده است. برای مقدارهایی از نوع دیگر، ویژگی تازه‌ای بسازید.',
    'Bu alan zaten doldurulmuş. Başka türden değerler için yeni bir alan ekleyin.',
  ],
  'Choose a still picture in PNG, JPEG or WebP format, of up to 7 MiB and 16 megapixels.': [
    'یک تصویر ثابت با قالب PNG، JPEG یا WebP تا ۷ مگابایت و ۱۶ مگاپیکسل انتخاب کنید.',
    'PNG, JPEG veya WebP biçiminde, en çok 7 MB ve 16 megapiksel bir görsel seçin (hareketli olmasın).',
  ],
  'This is archived. Restore it to fill in its properties.': [
    'این مورد بایگانی شده است. برای پر کردن ویژگی‌ها آن را بازگردانید.',
    'Bu kayıt arşivde. Alanlarını doldurmak için geri yükleyin.',
  ],
  'It takes too long to find out which properties show here. Whoever manages them can simplify their conditions.': [
    'یافتن اینکه کدام ویژگی‌ها اینجا نمایش داده می‌شوند بیش از حد طول می‌کشد. هر که آن‌ها را مدیریت می‌کند می‌تواند شرط‌هایشان را ساده‌تر کند.',
    'Burada hangi alanların gösterileceğini bulmak çok uzun sürüyor. Alanları yöneten biri koşullarını sadeleştirebilir.',
  ],
  'Whether a property shows can depend on {0} conditions at most.': [
    'نمایش یک ویژگی حداکثر می‌تواند به {0} شرط وابسته باشد.',
    'Bir alanın gösterilmesi en çok {0} koşula bağlı olabilir.',
  ],
  'There can be {0} properties for each of these at most.': [
    'برای هر کدام حداکثر {0} ویژگی ممکن است.',
    'En fazla {0} alan olabilir.',
  ],
  'The category “{0}” would lie in itself.': [
    'دستهٔ «{0}» درون خودش قرار می‌گیرد.',
    '“{0}” kategorisi kendi altında olamaz.',
  ],
  'This formula would need itself: {0}.': [
    'این فرمول به خودش نیاز پیدا می‌کند: {0}.',
    'Bu formül kendi sonucunu kullanıyor: {0}.',
  ],
  'The formula asks for a number that is not there: {0}.': [
    'فرمول عددی می‌خواهد که وجود ندارد: {0}.',
    'Formüldeki bu sayı yok: {0}.',
  ],
  'Write at least one option.': ['دست‌کم یک گزینه بنویسید.', 'En az bir seçenek yazın.'],
  'What a property is for stays as it was made.': [
    'کاربرد یک ویژگی پس از ساختن عوض نمی‌شود.',
    'Bir alanın ne için olduğu sonradan değiştirilemez.',
  ],
  '“{0}” is required and can not be cleared.': [
    '«{0}» ضروری است و نمی‌توان آن را خالی کرد.',
    '“{0}” zorunlu, boş bırakılamaz.',
  ],
  '“{0}” is not used any more.': ['«{0}» دیگر استفاده نمی‌شود.', '“{0}” artık kullanılmıyor.'],
  'This is gone, or you may not see it. Choose something else.': [
    'این مورد دیگر نیست یا اجازهٔ دیدنش را ندارید. مورد دیگری انتخاب کنید.',
    'Bu kayıt silinmiş ya da size kapalı. Başka bir şey seçin.',
  ],
  'This number has too many decimal places. So many are possible: {0}.': [
    'رقم‌های اعشار این عدد زیاد است. حداکثر: {0}.',
    'Virgülden sonra en fazla {0} basamak olabilir.',
  ],
  'This does not fit “{0}”.': ['این مقدار برای «{0}» مناسب نیست.', 'Bu değer “{0}” alanına yazılamaz.'],
  'The minimum is larger than the maximum.': [
    'کمینه از بیشینه بزرگ‌تر است.',
    'En küçük değer, en büyük değerden fazla.',
  ],
})
