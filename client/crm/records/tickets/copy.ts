import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ticket split and merge': ['تفکیک و ادغام درخواست', 'Talebi bölme ve birleştirme'],
  'Review original versions while preserving independent conversations, files and permissions.': [
    'نسخه‌های اصلی را بازبینی کنید؛ گفتگوها، فایل‌ها و دسترسی‌ها مستقل می‌مانند.',
    'Asıl sürümleri gözden geçirin; konuşmalar, dosyalar ve izinler bağımsız kalır.',
  ],
  'Original customer': ['مشتری اصلی', 'Asıl müşteri'],
  'Current status': ['وضعیت فعلی', 'Mevcut durum'],
  'I reviewed the original cases and the reversal.': [
    'درخواست‌های اصلی و واگرد را بازبینی کردم.',
    'Asıl talepleri ve geri almayı gözden geçirdim.',
  ],
  'Apply reviewed undo': ['اعمال واگرد بازبینی‌شده', 'İncelenen geri almayı uygula'],
  'Split off a ticket': ['جدا کردن یک درخواست', 'Yeni bir talep ayır'],
  'It gets the same customer and people. This ticket stays as it is.': [
    'مشتری و افراد آن همان‌ها هستند. این درخواست همان‌طور که هست می‌ماند.',
    'Aynı müşteriyi ve kişileri alır. Bu talep olduğu gibi kalır.',
  ],
  Split: ['تفکیک', 'Böl'],
  'Split off': ['جداشده', 'Ayrılan'],
  'Split off from': ['جدا شده از', 'Ayrıldığı talep:'],
  'This ticket': ['این درخواست', 'Bu talep'],
  Merge: ['ادغام', 'Birleştir'],
  'Merge into another ticket': ['ادغام در درخواستی دیگر', 'Başka bir talebe birleştir'],
  'Merge and close this one': ['ادغام و بستن این درخواست', 'Birleştir ve bunu kapat'],
  'Merged into': ['ادغام‌شده در', 'Birleştirildiği talep:'],
  'Merged ticket': ['درخواست ادغام‌شده', 'Birleştirilen talep'],
  'Ticket that goes on': ['درخواستی که ادامه می‌یابد', 'Devam eden talep'],
  'You may only read this ticket. To merge two, you have to be able to edit both.': [
    'این درخواست را فقط می‌توانید بخوانید. برای ادغام باید بتوانید هر دو را ویرایش کنید.',
    'Bu talebi yalnızca okuyabilirsiniz. Birleştirmek için ikisini de düzenleyebilmelisiniz.',
  ],
  'Nobody works on this ticket any more. Open it again if there is still something to do.': [
    'دیگر کسی روی این درخواست کار نمی‌کند. اگر هنوز کاری مانده، آن را دوباره باز کنید.',
    'Bu talep üzerinde artık kimse çalışmıyor. Yapılacak bir şey kaldıysa yeniden açın.',
  ],
  'Undo the merge': ['واگرد ادغام', 'Birleştirmeyi geri al'],
  'Undo the split': ['واگرد تفکیک', 'Bölmeyi geri al'],
  'The merged ticket opens again. Each keeps its notes, links and people.': [
    'درخواست ادغام‌شده دوباره باز می‌شود. یادداشت‌ها، پیوندها و افراد هر کدام می‌مانند.',
    'Birleştirilen talep yeniden açılır. Her biri notlarını, bağlantılarını ve kişilerini korur.',
  ],
  'The ticket that was split off goes into the archive, with all that it holds.': [
    'درخواست جداشده با هر آنچه دارد به بایگانی می‌رود.',
    'Ayrılan talep, içindeki her şeyle birlikte arşive gider.',
  ],
  Title: ['عنوان', 'Başlık'],
  Description: ['توضیحات', 'Açıklama'],
  'Close and keep draft': ['بستن و نگهداری پیش‌نویس', 'Kapat ve taslağı sakla'],
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  Undo: ['واگرد', 'Geri al'],
  'Load more': ['بیشتر', 'Daha fazla'],
})
