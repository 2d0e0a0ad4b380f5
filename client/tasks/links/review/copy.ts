import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Review before closing': ['بررسی پیش از بستن تسک', 'Kapatmadan önce gözden geçir'],
  'Your earlier edits are saved. Review these fields and make any changes you want before closing.': [
    'ویرایش‌های قبلی ذخیره شده‌اند. پیش از بستن، این فیلدها را بررسی کنید و در صورت نیاز تغییر دهید.',
    'Önceki düzenlemeler kaydedildi. Kapatmadan önce bu alanları gözden geçirin ve istediğiniz değişiklikleri yapın.',
  ],
  'Is the status of this task up to date?': ['آیا وضعیت این تسک به‌روز است؟', 'Bu görevin durumu güncel mi?'],
  'Review status': ['بررسی وضعیت', 'Durumu gözden geçir'],
  Dismiss: ['بستن', 'Kapat'],
  'Review task status': ['بررسی وضعیت تسک', 'Görev durumunu gözden geçir'],
  'Review the current status for this task.': [
    'وضعیت فعلی این تسک را بررسی کنید.',
    'Görevin mevcut durumunu gözden geçirin.',
  ],
  'Save status': ['ذخیره وضعیت', 'Durumu kaydet'],
  'Current status': ['وضعیت فعلی', 'Mevcut durum'],
  'No status': ['بدون وضعیت', 'Durum yok'],
  'Current assignees': ['مسئولان فعلی', 'Mevcut atananlar'],
  'Search assignees': ['جستجوی مسئولان', 'Atananları ara'],
  'Back to task': ['بازگشت به تسک', 'Göreve geri dön'],
  'Close without changes': ['بستن بدون تغییر', 'Değişiklik yapmadan kapat'],
  'Save and close': ['ذخیره و بستن', 'Kaydet ve kapat'],
  'The changes could not be saved. Please try again.': [
    'تغییرات ذخیره نشد. دوباره تلاش کنید.',
    'Değişiklikler kaydedilemedi. Lütfen tekrar deneyin.',
  ],
  ', ': ['، ', ', '],
})
