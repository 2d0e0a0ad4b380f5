import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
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
  'Your colleagues could not be loaded.': ['همکاران شما بارگذاری نشدند.', 'İş arkadaşlarınız yüklenemedi.'],
  'Find a colleague by email': ['یافتن همکار با ایمیل', 'E-postayla iş arkadaşı bul'],
  'People who use the CRM': ['کاربران مدیریت مشتریان', 'CRM kullananlar'],
  'Access level of {0}': ['سطح دسترسی {0}', '{0} için erişim düzeyi'],
  'Remove access of {0}': ['برداشتن دسترسی {0}', '{0} için erişimi kaldır'],
  Read: ['خواندن', 'Okuma', 'access level'],
  Edit: ['ویرایش', 'Düzenleme', 'access level'],
  'No team': ['بدون تیم', 'Ekipsiz'],
})
