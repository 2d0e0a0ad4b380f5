import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'There is a reminder for this time already.': [
    'برای این زمان از قبل یادآور هست.',
    'Bu zaman için zaten bir hatırlatıcı var.',
  ],
  Reminder: ['یادآور', 'Hatırlatıcı'],
  'Set reminder': ['تنظیم یادآور', 'Hatırlatıcı ayarla'],
  'End date': ['تاریخ پایان', 'Tamamlanma tarihi'],
  'due date': ['سررسید', 'bitiş tarihi'],
  'start date': ['تاریخ شروع', 'başlangıç tarihi'],
  'end date': ['تاریخ پایان', 'tamamlanma tarihi'],
  '{0} before {1}': ['{0} قبل از {1}', '{1} · {0} önce'],
  '{0} after {1}': ['{0} بعد از {1}', '{1} · {0} sonra'],
  'Specific date and time': ['تاریخ و ساعت مشخص', 'Belirli tarih ve saat'],

  'Remind me': ['یادآوری کن', 'Bana hatırlat'],
  'You will be reminded on {0}.': ['در {0} به شما یادآوری می‌شود.', 'Size {0} tarihinde hatırlatılacak.'],
  'It moves along when the date changes.': ['با تغییر تاریخ جابه‌جا می‌شود.', 'Tarih değişirse hatırlatıcı da değişir.'],
  'Choose a future time.': ['زمانی در آینده انتخاب کنید.', 'Gelecekte bir zaman seçin.'],
  'In a week': ['یک هفته دیگر', 'Bir hafta sonra'],
  'Retry loading reminders': ['تلاش دوباره برای بارگذاری یادآورها', 'Hatırlatıcıları yeniden yükle'],
  'Reminder saved': ['یادآور ذخیره شد', 'Hatırlatıcı kaydedildi'],
  'Reminder deleted': ['یادآور حذف شد', 'Hatırlatıcı silindi'],
  'This task is not here any more.': ['این تسک دیگر اینجا نیست.', 'Bu görev artık burada değil.'],
})
