import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  'Another customer has the same phone number or email address. Say why both are right.': [
    'مشتری دیگری همین شماره یا ایمیل را دارد. بگویید چرا هر دو درست‌اند.',
    'Başka bir müşteride aynı telefon numarası veya e-posta adresi var. Neden ikisinin de doğru olduğunu yazın.',
  ],
  '“{0}” is no phone number.': ['«{0}» شمارهٔ تلفن نیست.', '“{0}” bir telefon numarası değil.'],
  '“{0}” is no extension. Write its digits alone.': [
    '«{0}» شمارهٔ داخلی نیست. تنها رقم‌های آن را بنویسید.',
    '“{0}” bir dahili numara değil. Yalnızca rakamlarını yazın.',
  ],
  '“{0}” can be no phone number there. Is its country right?': [
    '«{0}» نمی‌تواند شماره‌ای در آن کشور باشد. آیا کشور درست است؟',
    '“{0}” bu ülkede bir telefon numarası olamaz. Ülke doğru mu?',
  ],
  '“{0}” is no email address.': ['«{0}» نشانی ایمیل نیست.', '“{0}” bir e-posta adresi değil.'],
  'This customer is archived. Restore them to change them.': [
    'این مشتری بایگانی شده است. برای تغییر، آن را بازگردانید.',
    'Bu müşteri arşivde. Değiştirmek için geri yükleyin.',
  ],
  'This customer was erased, and can not be restored.': [
    'این مشتری پاک شده است و بازگردانده نمی‌شود.',
    'Bu müşteri kalıcı olarak silindi, geri yüklenemez.',
  ],
  'These customers have changed since you reviewed them. Please review them again.': [
    'در این میان این مشتریان تغییر کرده‌اند. لطفاً دوباره بررسی کنید.',
    'Bu müşteriler bu arada değişti. Lütfen yeniden bakın.',
  ],
  '“{0}” belongs to a colleague. Whoever manages the CRM can do this.': [
    '«{0}» از آنِ یک همکار است. مدیر بخش مشتریان می‌تواند این کار را بکند.',
    '“{0}” müşterisinin sorumlusu başka bir iş arkadaşınız. Bunu CRM’i yöneten kişi yapabilir.',
  ],
  'These profiles belong to the same customer already.': [
    'این پروفایل‌ها هم‌اکنون از آنِ یک مشتری‌اند.',
    'Bu profiller zaten aynı müşteriye ait.',
  ],
  'A person and a company can not be the same customer.': [
    'یک شخص و یک شرکت نمی‌توانند یک مشتری باشند.',
    'Bir kişi ile bir şirket aynı müşteri olamaz.',
  ],
  'A customer can have up to {0} profiles.': [
    'هر مشتری حداکثر {0} پروفایل دارد.',
    'Bir müşterinin en fazla {0} profili olabilir.',
  ],
  'These profiles have been separated already.': ['این پروفایل‌ها پیش‌تر جدا شده‌اند.', 'Bu profiller zaten ayrılmış.'],
  'A customer can have up to {0} relationships.': [
    'هر مشتری حداکثر {0} ارتباط دارد.',
    'Bir müşterinin en fazla {0} ilişkisi olabilir.',
  ],
  'These customers can not be related like this.': [
    'این مشتریان نمی‌توانند چنین ارتباطی داشته باشند.',
    'Bu müşteriler arasında böyle bir ilişki olamaz.',
  ],
  Customer: ['مشتری', 'Müşteri'],
  '{0} handed this to you: {1}': ['{0} این را به شما سپرد: {1}', '{0} bunu size devretti: {1}'],
  'Say why a phone number or email address is taken out.': [
    'بگویید چرا شماره یا ایمیلی برداشته می‌شود.',
    'Telefon numarasını veya e-posta adresini neden kaldırdığınızı yazın.',
  ],
})
