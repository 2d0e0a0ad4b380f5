import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Deal: ['فرصت فروش', 'Fırsat'],
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  'Individual access': ['دسترسی فردی', 'Kişisel erişim'],
  'Owner and team': ['مالک و تیم', 'Sahip ve ekip'],
  'These permissions apply to this record. A job title alone does not grant access.': [
    'این مجوزها برای همین پرونده است. عنوان شغلی به‌تنهایی دسترسی نمی‌دهد.',
    'Bu izinler yalnızca bu kayıt içindir. Unvan tek başına erişim vermez.',
  ],
  'Transferring ownership can remove your own access. Previous owners are not automatically retained.': [
    'با انتقال مالکیت ممکن است دسترسی خود را از دست بدهید. دسترسی قبلی به صورت خودکار حفظ نمی‌شود.',
    'Sahipliği devretmek kendi erişiminizi kaldırabilir. Önceki sahipler kendiliğinden tutulmaz.',
  ],
  'This was not saved': ['این ذخیره نشد', 'Bu kaydedilemedi'],
  Stage: ['مرحله', 'Aşama'],
  Customer: ['مشتری', 'Müşteri'],
  Phone: ['تلفن', 'Telefon'],
  Call: ['تماس گرفتن', 'Ara', 'verb'],
  'Write an email': ['نوشتن ایمیل', 'E-posta yaz'],
  'Change details': ['جزئیات تغییر', 'Değişiklik ayrıntıları'],
  became: ['شد', 'oldu'],
})
