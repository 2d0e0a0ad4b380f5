/*
 * Gives the record page its words in two other languages, keyed by the English text; where a word
 * could be misread, a third entry tells how it is meant, such as 'verb' for Call.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  Owner: ['مالک', 'Sorumlu', 'of a customer or record'],
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  'Individual access': ['دسترسی افراد', 'Kimler görebilir'],
  'Owner and team': ['مالک و تیم', 'Sorumlu ve ekip'],
  'This was not saved': ['این ذخیره نشد', 'Kaydedilemedi'],
  Stage: ['مرحله', 'Aşama'],
  Customer: ['مشتری', 'Müşteri'],
  Phone: ['تلفن', 'Telefon'],
  Call: ['تماس گرفتن', 'Ara', 'verb'],
  'Write an email': ['نوشتن ایمیل', 'E-posta yaz'],
  'Change details': ['جزئیات تغییر', 'Neler değişti'],
  became: ['شد', 'şimdi'],
})
