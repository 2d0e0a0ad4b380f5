import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Offline: ['آفلاین', 'Çevrimdışı'],
  'On leave': ['در مرخصی', 'İzinde'],

  'People with parent access': ['افراد دارای دسترسی بالادستی', 'Üst klasörü görebilenler'],
  'Other workspace users': ['دیگر کاربران ورکاسپیس', 'Diğer çalışma alanı kullanıcıları'],
  Selected: ['انتخاب‌شده', 'Seçilenler'],
  'No people selected': ['کسی انتخاب نشده است', 'Kimse seçilmedi'],
  'Search name or email...': ['جستجوی نام یا ایمیل…', 'Ad veya e-posta ara...'],
  'This person must keep access': ['دسترسی این شخص باید بماند', 'Bu kişinin erişimi kalmalı'],
  'Clear selection': ['پاک کردن انتخاب', 'Seçimi temizle'],
  'Loading people...': ['در حال بارگذاری افراد…', 'Kişiler yükleniyor...'],

  'What stays off here needs a role for members.': [
    'آنچه اینجا خاموش می‌ماند به نقشی برای اعضا نیاز دارد.',
    'Burada kapalı kalanlar için üyelere yönelik bir rol gerekir.',
  ],
  'Whoever has this also manages all that is open to members, and the CRM if they use it.': [
    'هر که این را دارد همهٔ آنچه را برای اعضا باز است هم مدیریت می‌کند، و مدیریت مشتریان را اگر از آن استفاده کند.',
    'Buna sahip olan, üyelere açık her şeyi ve kullanıyorsa CRM’i de yönetir.',
  ],

  'Select a member': ['یک عضو را انتخاب کنید', 'Bir üye seçin'],
  'No eligible members found': ['عضو واجد شرایطی پیدا نشد', 'Uygun kimse yok'],

  'Choose workspace': ['انتخاب ورکاسپیس', 'Çalışma alanı seç'],
  'No other workspaces': ['ورکاسپیس دیگری نیست', 'Başka çalışma alanı yok'],
  'No teams': ['بدون تیم', 'Ekip yok'],
  'Search teams': ['جستجوی تیم‌ها', 'Ekip ara'],
  'No team fits.': ['تیمی پیدا نشد.', 'Uyan ekip yok.'],
})
