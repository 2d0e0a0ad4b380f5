import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Owner: ['مالک', 'Sorumlu', 'of a customer or record'],
  'Individual access': ['دسترسی افراد', 'Kimler görebilir'],
  'Owner and team': ['مالک و تیم', 'Sorumlu ve ekip'],
  'These permissions apply to this record. A job title alone does not grant access.': [
    'این دسترسی فقط برای همین پرونده است. سمت افراد به‌تنهایی دسترسی نمی‌دهد.',
    'Bu izinler yalnızca bu kayıt için geçerlidir.',
  ],
  'Transferring ownership can remove your own access. Previous owners are not automatically retained.': [
    'با انتقال مالکیت ممکن است دسترسی خود را از دست بدهید. دسترسی قبلی به صورت خودکار حفظ نمی‌شود.',
    'Kaydı devrederseniz artık göremeyebilirsiniz.',
  ],
  'Quotations go along, but these stay with whoever has them: {0}': [
    'پیش‌فاکتورها هم منتقل می‌شوند، اما این‌ها نزد مالک فعلی خود می‌مانند: {0}',
    'Teklifler de devredilir, ancak şunlar şimdiki sorumlusunda kalır: {0}',
  ],
  'Your colleagues could not be loaded.': ['همکاران شما بارگذاری نشدند.', 'İş arkadaşlarınız yüklenemedi.'],
  'Find a colleague by email': ['جستجوی همکار با ایمیل', 'E-postayla iş arkadaşı bul'],
  'People who use the CRM': ['کاربران مدیریت مشتریان', 'CRM kullananlar'],
  'Access level of {0}': ['سطح دسترسی {0}', '{0} ne yapabilir'],
  'Remove access of {0}': ['برداشتن دسترسی {0}', '{0} artık görmesin'],
  Read: ['خواندن', 'Okuma', 'access level'],
  Edit: ['ویرایش', 'Düzenleme', 'access level'],
  'No team': ['بدون تیم', 'Ekip yok'],
  'Its members can then edit this record.': [
    'اعضای آن هم می‌توانند این پرونده را ویرایش کنند.',
    'Üyeleri de bu kaydı düzenleyebilir.',
  ],
})
