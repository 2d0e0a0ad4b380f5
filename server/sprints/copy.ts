import { scrumRuleCopy } from '#common/sprints/scrumRuleCopy.ts'
import { defineCopy } from '#server/core/text/defineCopy.ts'

defineCopy({
  ...scrumRuleCopy,
  '{0} has closed this sprint already.': ['{0} این اسپرینت را پیش‌تر بسته است.', '{0} bu sprinti zaten kapattı.'],
  'This sprint is closed already.': ['این اسپرینت پیش‌تر بسته شده است.', 'Bu sprint zaten kapatılmış.'],
  'A sprint needs a goal, a first day, and a last day that is not before it.': [
    'اسپرینت هدف، روز آغاز و روز پایانی می‌خواهد که پیش از آغاز نباشد.',
    'Bir sprint için hedef, ilk gün ve ondan önce olmayan bir son gün gerekir.',
  ],
  'This sprint belongs to another space.': ['این اسپرینت از فضای دیگری است.', 'Bu sprint başka bir alana ait.'],
  'This sprint is over and takes no more tasks.': [
    'این اسپرینت پایان یافته است و تسک تازه نمی‌پذیرد.',
    'Bu sprint bitti ve yeni görev kabul etmiyor.',
  ],
  'This space follows the sprints of another one.': [
    'این فضا از اسپرینت‌های فضای دیگری پیروی می‌کند.',
    'Bu alan başka bir alanın sprintlerini izliyor.',
  ],
  'This sprint takes its dates from another space.': [
    'تاریخ‌های این اسپرینت از فضای دیگری می‌آید.',
    'Bu sprint tarihlerini başka bir alandan alıyor.',
  ],
  'Close “{0}” first: a space has one sprint at a time.': [
    'نخست «{0}» را ببندید: هر فضا هم‌زمان یک اسپرینت دارد.',
    'Önce “{0}” sprintini kapatın: bir alanda aynı anda tek sprint olur.',
  ],
  'This sprint has not started yet.': ['این اسپرینت هنوز شروع نشده است.', 'Bu sprint henüz başlamadı.'],
  'Choose another sprint for what is not finished.': [
    'برای کارهای ناتمام اسپرینت دیگری انتخاب کنید.',
    'Bitmeyenler için başka bir sprint seçin.',
  ],
  'Only an event that was planned can be cancelled.': [
    'تنها رویدادی که برنامه‌ریزی شده باشد لغو می‌شود.',
    'Yalnızca planlanmış bir etkinlik iptal edilebilir.',
  ],
  'Write down the outcome of the event.': ['نتیجهٔ رویداد را بنویسید.', 'Etkinliğin sonucunu yazın.'],
  'An event has an outcome once its day has come.': [
    'رویداد از روز برگزاری‌اش نتیجه دارد.',
    'Bir etkinliğin sonucu, günü gelince olur.',
  ],
})
