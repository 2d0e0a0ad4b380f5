import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText, textIn } = defineCopy({
  'Skip to the page': ['پرش به صفحه', 'Sayfaya geç'],
  'All apps': ['همهٔ برنامه‌ها', 'Tüm uygulamalar'],
  Apps: ['برنامه‌ها', 'Uygulamalar'],
  Navigation: ['ناوبری', 'Gezinme'],
  'Loading navigation': ['در حال بارگذاری ناوبری', 'Gezinme yükleniyor'],
  'Mobile page navigation': ['ناوبری موبایل', 'Mobil sayfa gezintisi'],
  'Search or jump to…': ['جست‌وجو یا رفتن به…', 'Ara ya da git…'],
  'Your account': ['حساب شما', 'Hesabınız'],
  Settings: ['تنظیمات', 'Ayarlar'],
  'Sign out': ['خروج', 'Oturumu kapat'],
  Home: ['خانه', 'Ana sayfa'],
  Spaces: ['فضاها', 'Alanlar'],
  Tasks: ['تسک‌ها', 'Görevler'],
  Inbox: ['صندوق ورودی', 'Gelen Kutusu'],
  Chat: ['گفت‌وگو', 'Sohbet'],
  More: ['بیشتر', 'Daha fazla'],
  '{0} could not be opened': ['{0} باز نشد', '{0} açılamadı'],
  'The workspace could not be opened': ['فضای کاری باز نشد', 'Çalışma alanı açılamadı'],
  'Opening the workspace': ['در حال باز کردن فضای کاری', 'Çalışma alanı açılıyor'],
  'You are in no workspace yet': ['هنوز در هیچ فضای کاری نیستید', 'Henüz bir çalışma alanında değilsiniz'],
  'Ask whoever runs yours to invite {0}. It opens here by itself.': [
    'از مدیر فضای کاری بخواهید {0} را دعوت کند. همین‌جا خودبه‌خود باز می‌شود.',
    'Yöneticinizden {0} adresini davet etmesini isteyin. Burada kendiliğinden açılır.',
  ],
  'Access restricted': ['دسترسی محدود', 'Erişim kısıtlı'],
  'This area is not available in your current workspace access configuration.': [
    'این بخش با دسترسی کنونی شما در این فضای کاری در دسترس نیست.',
    'Bu alan, mevcut çalışma alanı erişiminizle kullanılamıyor.',
  ],
  'Workspace access could not be checked. Please try again.': [
    'بررسی دسترسی شرکت انجام نشد. دوباره تلاش کنید.',
    'Çalışma alanı erişimi doğrulanamadı. Tekrar deneyin.',
  ],
  'Go back': ['بازگشت', 'Geri dön'],
  'Open workspace settings': ['باز کردن تنظیمات فضای کاری', 'Çalışma alanı ayarlarını aç'],
})
