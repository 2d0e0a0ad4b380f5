import { defineCopy } from '#server/core/text/defineCopy.ts'

export const textIn = defineCopy({
  '{0} handed this to you: {1}': ['{0} این را به شما سپرد: {1}', '{0} bunu size devretti: {1}'],
  '{0} handed {1} of these to you': [
    '{0} {1} مورد از این‌ها را به شما سپرد',
    '{0} size bunlardan {1} tanesini devretti',
  ],
  '{0} let you into {1} of these': [
    '{0} به {1} مورد از این‌ها به شما دسترسی داد',
    '{0} bunlardan {1} tanesini size açtı',
  ],
  '{0} let you in here: {1}': ['{0} به شما دسترسی داد: {1}', '{0} bunu size açtı: {1}'],
  'Only people who use the CRM can be chosen, not {0}.': [
    'فقط کسانی را می‌توان انتخاب کرد که از مدیریت مشتریان استفاده می‌کنند، نه {0}.',
    'Yalnızca CRM kullananlar seçilebilir, {0} kullanmıyor.',
  ],
})
