import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  'Individual access': ['دسترسی فردی', 'Kişisel erişim'],
  'Owner and team': ['مالک و تیم', 'Sahip ve ekip'],
  'This was not saved': ['این ذخیره نشد', 'Bu kaydedilemedi'],
  Stage: ['مرحله', 'Aşama'],
  Customer: ['مشتری', 'Müşteri'],
  Phone: ['تلفن', 'Telefon'],
  Call: ['تماس گرفتن', 'Ara', 'verb'],
  'Write an email': ['نوشتن ایمیل', 'E-posta yaz'],
  'Change details': ['جزئیات تغییر', 'Değişiklik ayrıntıları'],
  became: ['شد', 'oldu'],
})
