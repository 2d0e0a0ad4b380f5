/*
 * Holds the planner's wording in Persian and Turkish, in that order, under the English text as
 * key. The header, the suggestions and the routines all take their `t` from here, so one table
 * serves the whole planner.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * A key must match the text given to `t` to the letter, including the curved apostrophe in
 * “today’s” and the long dash in the critical workload message. The values of `cadences` and
 * `loads` are looked up here as well, so `Chosen days` is needed though the form does not offer
 * it. `{0}` stands where the value goes and may move: Turkish puts the percent sign before the
 * number. `Weekdays` alone has a third text, in English, which spells out the days.
 */
export const { useText } = defineCopy({
  'Today planner': ['برنامه‌ریز امروز', 'Bugünün planlayıcısı'],
  '{0} planned': ['{0} در برنامه', '{0} planlandı'],
  '{0}%': ['{0}٪', '%{0}'],
  'Capacity looks healthy': ['ظرفیت مناسب است', 'Kapasite uygun görünüyor'],
  'You have a busy day': ['روز پرکاری دارید', 'Yoğun bir gününüz var'],
  'You are over daily capacity': ['بیش از ظرفیت روزانه‌اید', 'Günlük kapasitenizi aştınız'],
  'Critical workload—reschedule lower-priority work': [
    'حجم کار بحرانی است؛ کارهای کم‌اهمیت‌تر را جابه‌جا کنید',
    'Kritik iş yükü: düşük öncelikli işleri erteleyin',
  ],

  'Smart priorities': ['اولویت‌های هوشمند', 'Akıllı öncelikler'],
  'Choose today’s work from the ranked suggestions below.': [
    'کار امروز را از پیشنهادهای رتبه‌بندی‌شدهٔ زیر انتخاب کنید.',
    'Bugünün işini aşağıdaki sıralı önerilerden seçin.',
  ],
  'Plan today': ['برای امروز', 'Bugüne al'],
  'Could not save today’s plan': ['برنامهٔ امروز ذخیره نشد', 'Bugünün planı kaydedilemedi'],
  'Today’s plan could not be loaded.': ['برنامهٔ امروز بارگذاری نشد.', 'Bugünün planı yüklenemedi.'],
  'No open task waits for you.': ['تسک بازی در انتظار شما نیست.', 'Sizi bekleyen açık görev yok.'],

  'Recurring routines': ['روتین‌های تکرارشونده', 'Tekrarlanan rutinler'],
  'Each becomes a task of your personal list on its days.': [
    'هر کدام در روزهای خود به تسکی در لیست شخصی شما تبدیل می‌شود.',
    'Her biri kendi gününde kişisel listenizde bir göreve dönüşür.',
  ],
  'New routine': ['روتین جدید', 'Yeni rutin'],
  'e.g. Daily planning review': ['مثلاً مرور برنامهٔ روزانه', 'örn. Günlük plan gözden geçirme'],
  'How often': ['هر چند وقت', 'Ne sıklıkla'],
  Daily: ['روزانه', 'Günlük'],
  Weekdays: ['دوشنبه تا جمعه', 'Hafta içi', 'Monday to Friday'],
  Weekly: ['هفتگی', 'Haftalık'],
  'Chosen days': ['روزهای انتخابی', 'Seçilen günler'],
  'Add routine': ['افزودن روتین', 'Rutin ekle'],
  'Recurring routine created': ['روتین تکرارشونده ساخته شد', 'Tekrarlanan rutin oluşturuldu'],
  'Could not create routine': ['روتین ساخته نشد', 'Rutin oluşturulamadı'],
  'Routines could not be loaded.': ['روتین‌ها بارگذاری نشدند.', 'Rutinler yüklenemedi.'],
  'Has its task for today': ['تسک امروزش ساخته شده است', 'Bugünkü görevi hazır'],
  'Stop {0}': ['توقف {0}', '{0} rutinini durdur'],
  'Routine stopped': ['روتین متوقف شد', 'Rutin durduruldu'],
  'Could not stop the routine': ['روتین متوقف نشد', 'Rutin durdurulamadı'],
  'The routine is still stopped': ['روتین هنوز متوقف است', 'Rutin hâlâ durdurulmuş'],
})
