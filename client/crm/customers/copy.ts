/*
 * Holds the translated texts of the customer screens and hands out the useText hook bound to them.
 * The English wording is itself the key, so rewording a key here means rewording it in each t()
 * call that uses it. A translation can be changed without touching the callers.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * The position in an entry carries the meaning: Persian comes first and Turkish second, so a swap
 * would show the wrong language without a type error. Closed and Won have a third string,
 * 'records' and 'deals', which is not a translation.
 */
export const { useText } = defineCopy({
  'Add contact': ['افزودن مخاطب', 'Kişi ekle'],
  'Add company': ['افزودن شرکت', 'Şirket ekle'],
  'Edit contact': ['ویرایش مخاطب', 'Kişiyi düzenle'],
  'Edit company': ['ویرایش شرکت', 'Şirketi düzenle'],
  Phone: ['تلفن', 'Telefon'],
  Country: ['کشور', 'Ülke'],
  'Search customers': ['جستجوی مشتریان', 'Müşteri ara'],
  'All countries': ['همهٔ کشورها', 'Tüm ülkeler'],
  'Nobody fits these filters': ['کسی با این فیلترها نیست', 'Bu filtrelere uyan kimse yok'],
  'No customers yet': ['هنوز مشتری‌ای نیست', 'Henüz müşteri yok'],
  'Whoever uses the CRM here sees the customers that you add.': [
    'هرکس اینجا از مدیریت مشتریان استفاده می‌کند، مشتریانی را که می‌افزایید می‌بیند.',
    'Burada CRM kullanan herkes eklediğiniz müşterileri görür.',
  ],
  'This was not copied.': ['کپی نشد.', 'Kopyalanamadı.'],
  'Add lead': ['افزودن سرنخ', 'Aday ekle'],
  'Add deal': ['افزودن فرصت فروش', 'Fırsat ekle'],
  'Add ticket': ['افزودن درخواست پشتیبانی', 'Destek talebi ekle'],
  'Archive profile': ['بایگانی پروفایل', 'Profili arşivle'],
  'Restore profile': ['بازگرداندن پروفایل', 'Profili geri yükle'],
  'Contact ways': ['راه‌های تماس', 'İletişim yolları'],
  'Add a phone number or an email address': ['افزودن شماره یا ایمیل', 'Telefon veya e-posta ekle'],
  'Same phone number or email address': ['همین شماره یا ایمیل', 'Aynı telefon veya e-posta'],
  Closed: ['بسته شده', 'Kapalı', 'records'],
  Won: ['موفق', 'Kazanıldı', 'deals'],
  'These customers have the same number or address:': [
    'این مشتریان همین شماره یا نشانی را دارند:',
    'Şu müşterilerde aynı numara veya adres var:',
  ],
  'Why are both right?': ['چرا هر دو درست‌اند؟', 'Neden ikisi de doğru?'],
})
