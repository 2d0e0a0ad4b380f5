import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Repeat: ['تکرار', 'Tekrar'],
  'The next task is made by itself, as new.': [
    'تسک بعدی خودش ساخته می‌شود، از نو.',
    'Sonraki görev kendiliğinden, yeni olarak oluşturulur.',
  ],
  'Each comes without a due date, like this task.': [
    'هر کدام مثل همین تسک بدون سررسید می‌آید.',
    'Her biri, bu görev gibi bitiş tarihi olmadan gelir.',
  ],
  'In shorter months on the last day.': ['در ماه‌های کوتاه‌تر در آخرین روز.', 'Daha kısa aylarda son günde.'],
  'Could not be loaded. Try again': ['بارگذاری نشد. دوباره تلاش کنید', 'Yüklenemedi. Yeniden deneyin'],
  'Recurring schedule saved': ['برنامه تکرار ذخیره شد', 'Tekrar programı kaydedildi'],
  'Stop repeating': ['توقف تکرار', 'Tekrarı durdur'],
})
