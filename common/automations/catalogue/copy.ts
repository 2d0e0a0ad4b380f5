import { type Copy, createText } from '#common/core/text/createText.ts'

const labels = {
  // How conditions compare
  is: ['برابر است با', 'eşittir'],
  'is not': ['برابر نیست با', 'eşit değildir'],
  'changed from': ['تغییر کرده از', 'önceki değeri'],
  'changed to': ['تغییر کرده به', 'yeni değeri'],
  contains: ['شامل است', 'içeriyor'],
  'does not contain': ['شامل نیست', 'içermiyor'],
  'starts with': ['شروع می‌شود با', 'şununla başlıyor'],
  'ends with': ['پایان می‌یابد با', 'şununla bitiyor'],
  'matches the pattern': ['مطابق است با الگوی', 'şu kalıba uyuyor'],
  'is at least': ['دست‌کم برابر است با', 'en az'],
  'is at most': ['حداکثر برابر است با', 'en fazla'],
  'is more than': ['بیشتر است از', 'büyüktür'],
  'is less than': ['کمتر است از', 'küçüktür'],
  'is between': ['هست بین', 'şu aralıkta'],
  'is before': ['پیش است از', 'şundan önce'],
  'is after': ['پس است از', 'şundan sonra'],
  'is today': ['امروز است', 'bugün'],
  'is tomorrow': ['فردا است', 'yarın'],
  'is overdue': ['گذشته است', 'gecikmiş'],
  'is set': ['تعیین شده است', 'belirlenmiş'],
  'is not set': ['تعیین نشده است', 'belirlenmemiş'],
  'is empty': ['خالی است', 'boş'],
  'is not empty': ['خالی نیست', 'boş değil'],
  'is me': ['من هستم', 'benim'],
  'has people': ['کسی را دارد', 'kişi var'],
  'has no people': ['کسی را ندارد', 'kimse yok'],

  // How far statuses are
  'Not started': ['شروع‌نشده', 'Başlatılmadı'],
  'In progress': ['در حال انجام', 'Devam ediyor'],
  Done: ['انجام شد', 'Bitti'],
  Closed: ['بسته‌شده', 'Kapalı'],
} as const satisfies Copy

export type Label = keyof typeof labels

/** How people call what rules are made of. */
export const textIn = createText({
  ...labels,
  '{0} (not in current workflow)': ['{0} (در گردش‌کار فعلی نیست)', '{0} (geçerli iş akışında yok)'],

  // Rules to begin with
  'Remind of overdue tasks': ['یادآوری تسک‌های عقب‌افتاده', 'Geciken görevleri hatırlat'],
  'When a task is overdue': ['وقتی تسکی عقب می‌افتد', 'Bir görev gecikince'],
  'tell its assignee': ['به مسئولش خبر بده', 'atanan kişiye bildir'],
  'Tell who follows that it is done': ['خبر پایان کار به دنبال‌کنندگان', 'Bittiğini takipçilere bildir'],
  'When a task is completed': ['وقتی تسکی انجام می‌شود', 'Bir görev tamamlanınca'],
  'tell its followers': ['به دنبال‌کنندگانش خبر بده', 'takipçilerine bildir'],
  'Call out what is urgent': ['اعلام کارهای فوری', 'Acil olanı duyur'],
  'When something becomes urgent': ['وقتی کاری فوری می‌شود', 'Bir iş acil olunca'],
  'write it in a channel': ['آن را در یک کانال بنویس', 'bir kanala yaz'],
  'Urgent now: {0}': ['اکنون فوری است: {0}', 'Artık acil: {0}'],
  'Somebody looks at it': ['یک نفر بررسی می‌کند', 'Biri göz atar'],
  'When a task goes to review': ['وقتی تسکی به بازبینی می‌رود', 'Bir görev incelemeye geçince'],
  'assign a reviewer': ['یک بازبین تعیین کن', 'inceleyecek birini ata'],
  'Work on what forms bring in': ['رسیدگی به پاسخ‌های فرم', 'Formlardan geleni işe dönüştür'],
  'When a form is submitted': ['وقتی فرمی ارسال می‌شود', 'Bir form gönderilince'],
  'make a task of the answers': ['از پاسخ‌ها یک تسک بساز', 'yanıtlardan görev oluştur'],
  'Look at the new answers': ['بررسی پاسخ‌های جدید', 'Yeni yanıtlara bak'],
  'The week begins': ['آغاز هفته', 'Hafta başlıyor'],
  'Every Monday at 09:00': ['هر دوشنبه ساعت ۰۹:۰۰', 'Her pazartesi saat 09:00’da'],
  'Every Saturday at 09:00': ['هر شنبه ساعت ۰۹:۰۰', 'Her cumartesi saat 09:00’da'],
  'create the tasks of the week': ['تسک‌های هفته را بساز', 'haftanın görevlerini oluştur'],
  'Plan the week': ['برنامه‌ریزی هفته', 'Haftayı planla'],
  'High priority overdue alert': ['هشدار عقب‌افتادن کارهای مهم', 'Yüksek öncelikli gecikme uyarısı'],
  'When an important task is overdue': ['وقتی تسک مهمی عقب می‌افتد', 'Önemli bir görev gecikince'],
  'tell its assignee and followers': ['به مسئول و دنبال‌کنندگانش خبر بده', 'atanana ve takipçilere bildir'],
})
