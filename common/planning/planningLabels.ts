/*
 * Holds the words of the planning reports in three languages and looks them up by key. A caller
 * first gives the language and gets a function, which can then be used for one key after another.
 * That function takes the three texts of a key, lets `pickLanguageText` choose among them, and
 * falls back to the key itself, so a caller gets a text in any case.
 */
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/**
 * The place in the tuple says which language a text is in, for the lookup spreads it into the
 * arguments of `pickLanguageText`. All three are plain strings, so the type checker does not
 * notice two that are swapped.
 */
type Label = readonly [english: string, persian: string, turkish: string]

/** What a planning report calls its views, what it finds out about tasks, and its own words. */
const labels: Readonly<Record<string, Label>> = {
  health: ['Health', 'سلامت', 'Sağlık'],
  time: ['Time', 'زمان', 'Süre'],
  workload: ['Workload', 'حجم کار', 'İş yükü'],
  progress: ['Progress', 'پیشرفت', 'İlerleme'],
  accuracy: ['Estimate accuracy', 'دقت برآورد', 'Tahmin doğruluğu'],
  delivery: ['Delivery', 'تحویل', 'Teslimat'],
  flow: ['Flow', 'جریان کار', 'İş akışı'],
  quality: ['Data quality', 'کیفیت داده‌ها', 'Veri kalitesi'],
  sprint: ['Sprint', 'اسپرینت', 'Sprint'],
  gantt: ['Gantt', 'گانت', 'Gantt'],

  planning: ['Planning', 'برنامه‌ریزی', 'Planlama'],
  period: ['Period', 'بازه', 'Dönem'],
  forecast: ['Forecast', 'پیش‌بینی', 'Öngörü'],
  clear: ['Clear', 'پاک کردن', 'Temizle'],
  empty: ['No tasks match', 'تسکی پیدا نشد', 'Eşleşen görev yok'],
  more: ['More', 'بیشتر', 'Daha fazla'],

  open: ['Open', 'باز', 'Açık'],
  completed: ['Completed', 'انجام‌شده', 'Tamamlanan'],
  overdue: ['Overdue', 'عقب‌افتاده', 'Gecikmiş'],
  at_risk: ['At risk', 'در معرض خطر', 'Risk altında'],
  on_track: ['On track', 'طبق برنامه', 'Yolunda'],
  unknown: ['Unknown', 'نامشخص', 'Bilinmiyor'],
  other_open: ['Other open', 'سایر تسک‌های باز', 'Diğer açık işler'],
  due_soon: ['Due soon', 'نزدیک به سررسید', 'Yakında bitecek'],
  starting: ['Starting soon', 'نزدیک به شروع', 'Yakında başlayacak'],
  blocked: ['Blocked', 'مسدود', 'Engellendi'],
  behind: ['Behind schedule', 'عقب‌تر از برنامه', 'Planın gerisinde'],
  over_estimate: ['Over the estimate', 'بیشتر از برآورد', 'Tahminin üzerinde'],
  effort_pace: ['Effort ahead of progress', 'زمان بیشتر از پیشرفت', 'Harcanan süre ilerlemeden fazla'],
  quiet: ['No recent activity', 'بدون فعالیت اخیر', 'Yakın zamanda etkinlik yok'],
  no_log: ['No recent time logged', 'بدون ثبت زمان اخیر', 'Yakın zamanda süre kaydı yok'],
  late: ['Finished late', 'با تأخیر انجام‌شده', 'Geç tamamlandı'],
  timely: ['Finished on time', 'به‌موقع انجام‌شده', 'Zamanında tamamlandı'],
  logged: ['With time logged', 'دارای زمان ثبت‌شده', 'Süre kaydı olan'],
  estimated: ['With an estimate', 'دارای برآورد', 'Tahmini olan'],
  pointed: ['With points', 'دارای امتیاز', 'Puanı olan'],

  incomplete: ['Details missing', 'اطلاعات ناقص', 'Eksik bilgi'],
  no_owner: ['No assignee', 'بدون مسئول', 'Atanan yok'],
  no_start: ['No start date', 'بدون تاریخ شروع', 'Başlangıç tarihi yok'],
  no_due: ['No due date', 'بدون سررسید', 'Bitiş tarihi yok'],
  no_estimate: ['No estimate', 'بدون برآورد', 'Tahmin yok'],
  no_progress: ['No progress reported', 'بدون گزارش پیشرفت', 'İlerleme bildirilmedi'],
  never_logged: ['No time logged', 'بدون ثبت زمان', 'Süre kaydı yok'],

  committed: ['Committed', 'تعهدشده', 'Taahhüt edilen'],
  added: ['Added later', 'بعداً اضافه‌شده', 'Sonradan eklenen'],
  removed: ['Removed', 'حذف‌شده', 'Çıkarılan'],
  remaining: ['Remaining', 'باقی‌مانده', 'Kalan'],
  changes: ['Points changed', 'تغییر امتیاز', 'Puanı değişen'],
}

/** Says a word of the planning reports by its key: `planningLabelFor('fa')('overdue')`. */
export const planningLabelFor =
  (language: Language) =>
  (key: string): string => {
    // A plain object also inherits names. Without the check of its own keys, "constructor" would
    // find a function here, and spreading that below would throw. The keys are typed as any
    // string, so one that is missing from the table shows only when it is looked up.
    const label = Object.hasOwn(labels, key) ? labels[key]! : undefined
    // With `||` an empty text gives way to the key as well, not just a missing one. A key that the
    // table lacks, say "foo", comes back as "foo".
    return (label && pickLanguageText(language, ...label)) || key
  }
