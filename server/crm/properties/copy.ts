import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  'People have filled this in already. For values of another type, add a property.': [
    'افراد این را پر کرده‌اند. برای مقدارهایی از نوع دیگر، ویژگی تازه‌ای بسازید.',
    'Bu zaten doldurulmuş. Başka türden değerler için yeni bir özellik ekleyin.',
  ],
  'Choose a still picture in PNG, JPEG or WebP format, of up to 7 MiB and 16 megapixels.': [
    'یک تصویر ثابت با قالب PNG، JPEG یا WebP تا ۷ مگابایت و ۱۶ مگاپیکسل انتخاب کنید.',
    'PNG, JPEG veya WebP biçiminde, en çok 7 MiB ve 16 megapiksel, hareketsiz bir görsel seçin.',
  ],
  'This is archived. Restore it to fill in its properties.': [
    'این مورد بایگانی شده است. برای پر کردن ویژگی‌ها آن را بازگردانید.',
    'Bu arşivlendi. Özelliklerini doldurmak için geri yükleyin.',
  ],
  'There can be {0} properties for each of these at most.': [
    'برای هر کدام حداکثر {0} ویژگی ممکن است.',
    'Her biri için en fazla {0} özellik olabilir.',
  ],
  'The category “{0}” would lie in itself.': [
    'دستهٔ «{0}» درون خودش قرار می‌گیرد.',
    '“{0}” kategorisi kendi içinde yer alır.',
  ],
  'This formula would need itself: {0}.': [
    'این فرمول به خودش نیاز پیدا می‌کند: {0}.',
    'Bu formül kendisine ihtiyaç duyar: {0}.',
  ],
  'The formula asks for a number that is not there: {0}.': [
    'فرمول عددی می‌خواهد که وجود ندارد: {0}.',
    'Formül olmayan bir sayı istiyor: {0}.',
  ],
  'Write at least one option.': ['دست‌کم یک گزینه بنویسید.', 'En az bir seçenek yazın.'],
  'What a property is for stays as it was made.': [
    'کاربرد یک ویژگی پس از ساختن عوض نمی‌شود.',
    'Bir özelliğin ne için olduğu sonradan değişmez.',
  ],
  '“{0}” is required and can not be cleared.': [
    '«{0}» ضروری است و نمی‌توان آن را خالی کرد.',
    '“{0}” zorunludur ve boşaltılamaz.',
  ],
  '“{0}” is not used any more.': ['«{0}» دیگر استفاده نمی‌شود.', '“{0}” artık kullanılmıyor.'],
  'This is gone, or you may not see it. Choose something else.': [
    'این مورد دیگر نیست یا اجازهٔ دیدنش را ندارید. مورد دیگری انتخاب کنید.',
    'Bu artık yok ya da görme izniniz yok. Başka bir şey seçin.',
  ],
  'This number has too many decimal places. So many are possible: {0}.': [
    'رقم‌های اعشار این عدد زیاد است. حداکثر: {0}.',
    'Bu sayının ondalık basamağı fazla. En çok: {0}.',
  ],
  'This does not fit “{0}”.': ['این مقدار برای «{0}» مناسب نیست.', 'Bu, “{0}” için uygun değil.'],
  'The minimum is larger than the maximum.': ['کمینه از بیشینه بزرگ‌تر است.', 'En küçük değer en büyükten büyük.'],
})
