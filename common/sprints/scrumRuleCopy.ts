/** What the rules of sprints refuse with, in Persian and Turkish: both sides say it. */
export const scrumRuleCopy = {
  'Choose a valid calendar date.': ['یک تاریخ معتبر انتخاب کنید.', 'Geçerli bir takvim tarihi seçin.'],
  'Choose a valid sprint start date.': [
    'یک تاریخ شروع معتبر برای اسپرینت انتخاب کنید.',
    'Geçerli bir sprint başlangıç tarihi seçin.',
  ],
  'Sprint duration must be a positive number of calendar days, within one month.': [
    'مدت اسپرینت باید تعدادی روز مثبت و حداکثر یک ماه باشد.',
    'Sprint süresi, bir ayı aşmayan pozitif bir gün sayısı olmalı.',
  ],
  'A Scrum sprint cannot last longer than one calendar month.': [
    'اسپرینت اسکرام نمی‌تواند بیش از یک ماه تقویمی طول بکشد.',
    'Bir Scrum sprinti bir takvim ayından uzun süremez.',
  ],
  'Choose a valid timezone.': ['یک منطقهٔ زمانی معتبر انتخاب کنید.', 'Geçerli bir saat dilimi seçin.'],
  'Choose valid task dates.': ['تاریخ‌های معتبری برای تسک انتخاب کنید.', 'Görev için geçerli tarihler seçin.'],
  'Task start date must be on or before its due date.': [
    'تاریخ شروع تسک باید هم‌زمان با سررسید یا پیش از آن باشد.',
    'Görevin başlangıç tarihi bitiş tarihinde ya da ondan önce olmalı.',
  ],
  'The sprint has to end on or after its first day.': [
    'اسپرینت باید در روز شروع یا پس از آن پایان یابد.',
    'Sprint ilk gününde ya da ondan sonra bitmeli.',
  ],
  'Another sprint of this space has some of these days already.': [
    'اسپرینت دیگری از این فضا برخی از این روزها را گرفته است.',
    'Bu alanın başka bir sprinti bu günlerden bazılarını kullanıyor.',
  ],
} satisfies Record<string, [persian: string, turkish: string]>
