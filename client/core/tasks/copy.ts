import { defineCopy } from '#client/core/text/defineCopy.ts'

defineCopy({
  'Sign in to preserve and save this task change.': [
    'برای نگه‌داشتن و ذخیرهٔ این تغییر وارد شوید.',
    'Bu görev değişikliğini korumak ve kaydetmek için oturum açın.',
  ],
  'Open the task before saving its changes.': [
    'پیش از ذخیرهٔ تغییرها، تسک را باز کنید.',
    'Değişikliklerini kaydetmeden önce görevi açın.',
  ],
  'Your task change is retained. Review its current access and try again.': [
    'تغییر شما نگه داشته شده است. دسترسی فعلی تسک را بررسی و دوباره تلاش کنید.',
    'Değişikliğiniz duruyor. Görevi hâlâ düzenleyebiliyor musunuz bakın, sonra tekrar deneyin.',
  ],
  'Both versions are preserved in Conflict Center. Review the task changes before continuing.': [
    'هر دو نسخه در مرکز حل تعارض نگه داشته شده‌اند. پیش از ادامه، تغییرهای تسک را بررسی کنید.',
    'İki sürüm de Çakışma merkezinde duruyor. Devam etmeden önce birini seçin.',
  ],
  'This draft is only available in the open page. Save it before closing or reloading.': [
    'این پیش‌نویس فقط در همین صفحهٔ باز هست. پیش از بستن یا بارگذاری دوباره، آن را ذخیره کنید.',
    'Bu taslak yalnızca açık olan sayfada duruyor. Kapatmadan veya yenilemeden önce kaydedin.',
  ],
  'This task change could not be saved. Keep this page open, check your access and try again.': [
    'این تغییر ذخیره نشد. این صفحه را باز نگه دارید، دسترسی خود را بررسی و دوباره تلاش کنید.',
    'Bu görev değişikliği kaydedilemedi. Bu sayfayı açık tutun, erişiminizi kontrol edip tekrar deneyin.',
  ],
})
