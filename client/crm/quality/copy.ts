import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'A contact is shared. Review every candidate and explain why this remains a separate customer.': [
    'یک راه تماس مشترک است. همهٔ گزینه‌ها را بررسی کنید و بگویید چرا این مشتری جدا می‌ماند.',
    'Bir iletişim yolu ortak. Her adayı inceleyin ve bunun neden ayrı bir müşteri olarak kaldığını açıklayın.',
  ],
  'Accept and apply': ['پذیرفتن و اعمال', 'Kabul et ve uygula'],
  Applied: ['اعمال‌شده', 'Uygulandı'],
  Before: ['پیش از این', 'Önce'],
  'Data quality': ['کیفیت داده‌ها', 'Veri kalitesi'],
  'Decision evidence': ['مدرک تصمیم', 'Kararın kanıtı'],
  'International phone': ['تلفن بین‌المللی', 'Uluslararası telefon'],
  'Load more': ['بیشتر', 'Daha fazla'],
  'Matching and reviewed changes': ['تطبیق و تغییرهای بررسی‌شده', 'Eşleştirme ve incelenen değişiklikler'],
  'Missing contact': ['راه تماس ندارد', 'İletişim bilgisi eksik'],
  'More candidates exist; narrow the search.': [
    'گزینه‌های بیشتری هست؛ جستجو را محدودتر کنید.',
    'Başka adaylar da var; aramayı daraltın.',
  ],
  'More issues': ['موردهای بیشتر', 'Daha fazla sorun'],
  'Next tasks and meetings': ['تسک‌ها و جلسه‌های بعدی', 'Sonraki görevler ve toplantılar'],
  'No issues in the current review scope.': [
    'در محدودهٔ بررسی کنونی موردی نیست.',
    'Mevcut inceleme kapsamında sorun yok.',
  ],
  'No visible upcoming tasks or meetings.': [
    'تسک یا جلسهٔ بعدی قابل مشاهده‌ای نیست.',
    'Görünen yaklaşan görev veya toplantı yok.',
  ],
  'Nobody else fits.': ['کس دیگری پیدا نشد.', 'Uyan başka kimse yok.'],
  'Possible duplicate contact': ['راه تماس احتمالاً تکراری', 'Yinelenen iletişim bilgisi olabilir'],
  'Propose a correction': ['پیشنهاد اصلاح', 'Düzeltme öner'],
  'Propose from an authorized source': ['پیشنهاد از منبع مجاز', 'Yetkili bir kaynaktan öner'],
  Proposed: ['پیشنهادشده', 'Önerilen'],
  'Reject proposal': ['رد پیشنهاد', 'Öneriyi reddet'],
  Rejected: ['ردشده', 'Reddedildi'],
  'Required property missing': ['ویژگی لازم خالی است', 'Zorunlu özellik eksik'],
  'Review missing information, duplicates and original migration errors.': [
    'اطلاعات ناقص، موارد تکراری و خطاهای ورود داده را بررسی کنید.',
    'Eksik bilgileri, yinelenenleri ve içe aktarma hatalarını inceleyin.',
  ],
  'Review original customer': ['بررسی مشتری اصلی', 'Özgün müşteriyi incele'],
  'Review possible matches': ['بررسی موارد مشابه', 'Olası eşleşmeleri incele'],
  'Source, authorization and reason for change': ['منبع، مجوز و دلیل تغییر', 'Kaynak, yetki ve değişiklik nedeni'],
  'Submit for review': ['ارسال برای بررسی', 'İncelemeye gönder'],
  'These candidates are never merged automatically.': [
    'این گزینه‌ها هرگز خودکار ترکیب نمی‌شوند.',
    'Bu adaylar hiçbir zaman otomatik olarak birleştirilmez.',
  ],
  'Undo safely': ['بازگرداندن امن', 'Güvenle geri al'],
  Undone: ['بازگردانده‌شده', 'Geri alındı'],
  'Waits for a decision': ['در انتظار تصمیم', 'Karar bekliyor'],
  'Your role does not see how customers are reached, and so no corrections. A colleague who does decides.': [
    'نقش شما راه‌های تماس مشتریان و در نتیجه اصلاح‌ها را نمی‌بیند. همکاری که می‌بیند تصمیم می‌گیرد.',
    'Rolünüz müşterilere nasıl ulaşıldığını, dolayısıyla düzeltmeleri görmüyor. Gören bir iş arkadaşınız karar verir.',
  ],
})
