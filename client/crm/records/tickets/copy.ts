/*
 * Holds the wording of the ticket dialogs and panels in Persian and Turkish and gives them useText
 * to read it. The English sentence is the key: a component calls t with it, so changing a single
 * character here means changing each call that uses it. Some keys never stand in a call as plain
 * text, such as those for presence, which AttendanceCapacity looks up through a table. A search
 * for the call alone would make these look unused.
 */
import { defineCopy } from '#client/core/text/defineCopy.ts'

/**
 * Persian comes first and Turkish second in each entry, and swapping them would show the wrong
 * language. A third text, as with Archived and Available, says in which sense the English word is
 * meant, since one word can need different translations. The translations follow the meaning on
 * the screen rather than the English words: for "Original ticket" the Turkish says the ticket it
 * was split from, and for "Original customer" both just say customer. One hour has its own entry
 * because English changes the noun, while {0} marks where the number goes and has to stay in each
 * translation.
 */
export const { useText } = defineCopy({
  'Ticket split and merge': ['جدا کردن و ادغام درخواست', 'Talebi bölme ve birleştirme'],
  'Review original versions while preserving independent conversations, files and permissions.': [
    'پیام‌ها، فایل‌ها و افراد هر درخواست همان‌جا می‌مانند.',
    'Sohbetler, dosyalar ve kimlerin gördüğü değişmez.',
  ],
  'Original customer': ['مشتری', 'Müşteri'],
  'Current status': ['وضعیت فعلی', 'Mevcut durum'],
  'I reviewed the original cases and the reversal.': [
    'می‌دانم با این کار هر دو درخواست به حالت پیش برمی‌گردند.',
    'Talepleri ve neyin geri alınacağını kontrol ettim.',
  ],
  'Apply reviewed undo': ['بازگرداندن', 'Geri al'],
  'Split off a ticket': ['جدا کردن یک درخواست', 'Yeni bir talep ayır'],
  'It gets the same customer and people. This ticket stays as it is.': [
    'مشتری و افراد آن همان‌ها هستند. این درخواست همان‌طور که هست می‌ماند.',
    'Müşterisi ve sorumluları aynı olur. Bu talep değişmez.',
  ],
  Split: ['جدا کردن', 'Böl'],
  'Split off': ['جداشده', 'Ayrılan'],
  'Original ticket': ['درخواست اول', 'Ayrıldığı talep'],
  'This ticket': ['این درخواست', 'Bu talep'],
  Merge: ['ادغام', 'Birleştir'],
  'Merge into another ticket': ['ادغام در درخواستی دیگر', 'Başka bir taleple birleştir'],
  'Merge and close this one': ['ادغام و بستن این درخواست', 'Birleştir ve bunu kapat'],
  'This ticket was merged into another one, where it goes on:': [
    'این درخواست در درخواست دیگری ادغام شده است و آنجا ادامه می‌یابد:',
    'Bu talep başka bir taleple birleştirildi ve orada devam ediyor:',
  ],
  'Merged ticket': ['درخواست ادغام‌شده', 'Birleştirilen talep'],
  'Choose a ticket': ['انتخاب درخواست', 'Talep seçin'],
  'Ticket that goes on': ['درخواستی که ادامه می‌یابد', 'Devam eden talep'],
  'You may only read this ticket. To merge two, you have to be able to edit both.': [
    'این درخواست را فقط می‌توانید بخوانید. برای ادغام باید بتوانید هر دو را ویرایش کنید.',
    'Bu talebi yalnızca okuyabilirsiniz. Birleştirmek için iki talebi de düzenleyebilmelisiniz.',
  ],
  'Nobody works on this ticket any more. Open it again if there is still something to do.': [
    'دیگر کسی روی این درخواست کار نمی‌کند. اگر هنوز کاری مانده، آن را دوباره باز کنید.',
    'Bu talep üzerinde artık kimse çalışmıyor. Yapılacak bir şey kaldıysa yeniden açın.',
  ],
  'Undo the merge': ['لغو ادغام', 'Birleştirmeyi geri al'],
  'Undo the split': ['لغو جدا کردن', 'Bölmeyi geri al'],
  'The merged ticket opens again. Each keeps its notes, links and people.': [
    'درخواست ادغام‌شده دوباره باز می‌شود. یادداشت‌ها، پیوندها و افراد هر کدام می‌مانند.',
    'Birleştirilen talep yeniden açılır. Notlar, bağlantılar ve kişiler kendi taleplerinde kalır.',
  ],
  'The ticket that was split off goes into the archive, with all that it holds.': [
    'درخواست جداشده با هر آنچه دارد به بایگانی می‌رود.',
    'Ayrılan talep, içindeki her şeyle birlikte arşive gider.',
  ],
  Queue: ['صف', 'Kuyruk'],
  'Its queue is no longer in use. Choose where it goes on.': [
    'صف آن دیگر استفاده نمی‌شود. انتخاب کنید کجا ادامه یابد.',
    'Kuyruğu artık kullanılmıyor. Nerede devam edeceğini seçin.',
  ],
  Archived: ['بایگانی‌شده', 'Arşivlenmiş', 'adjective'],
  'Load more': ['بیشتر', 'Daha fazla'],
  'Service effort and capacity': ['زمان کار و ظرفیت', 'Harcanan süre ve çalışma saatleri'],
  'Time comes from the original Timesheet. Only explicitly billable entries count as billable; this view does not calculate invoice amounts.':
    [
      'زمان از تایم‌شیت اصلی خوانده می‌شود. فقط ثبت‌های صریحاً قابل‌صورت‌حساب جمع می‌شوند؛ این نما مبلغ فاکتور محاسبه نمی‌کند.',
      'Süreler zaman çizelgesinden gelir. Yalnızca “faturalandırılabilir” işaretli olanlar öyle sayılır. Burada fatura tutarı hesaplanmaz.',
    ],
  'From date; Gregorian, UTC': ['از تاریخ', 'Başlangıç tarihi (miladi, UTC)'],
  'Through date; Gregorian, UTC': ['تا تاریخ', 'Bitiş tarihi (miladi, UTC)'],
  'Show period': ['نمایش بازه', 'Dönemi göster'],
  'My connected Task effort': ['زمان کار من روی تسک‌های متصل', 'Bağlı görevlere harcadığım süre'],
  Billable: ['قابل صورت‌حساب', 'Faturalandırılabilir'],
  'Non-billable': ['غیرقابل صورت‌حساب', 'Faturalandırılmaz'],
  '1 hour': ['۱ ساعت', '1 saat'],
  '{0} hours': ['{0} ساعت', '{0} saat'],
  'No permitted entries for connected Tasks in this period.': [
    'در این بازه، ثبت زمان قابل مشاهده‌ای برای کارهای متصل وجود ندارد.',
    'Bu dönemde bağlı görevlere kaydedilmiş süre yok.',
  ],
  'Earlier entries are in the Timesheet.': [
    'ثبت‌های قدیمی‌تر در تایم‌شیت هستند.',
    'Daha eski kayıtlar zaman çizelgesinde.',
  ],
  'Permitted attendance capacity': ['زمان حضور همکاران', 'Çalışma saatleri'],
  'Attendance capacity shows for a year at most. Choose a shorter period to see it.': [
    'زمان حضور حداکثر برای یک سال نمایش داده می‌شود. بازهٔ کوتاه‌تری انتخاب کنید.',
    'Çalışma saatleri en fazla bir yıl için gösterilir. Daha kısa bir dönem seçin.',
  ],
  'Scheduled shifts': ['شیفت‌های برنامه‌ریزی‌شده', 'Planlanan vardiyalar'],
  'Recorded attendance': ['حضور ثبت‌شده', 'Kaydedilen çalışma'],
  'Shifts and attendance do not establish uncommitted capacity or billable effort. Open the original app to record or correct time.':
    [
      'شیفت و حضور، ظرفیت تعهدنشده یا زمان قابل‌صورت‌حساب را تعیین نمی‌کنند. برای ثبت یا اصلاح، برنامه اصلی را باز کنید.',
      'Vardiyalar, kimin ne kadar boş zamanı olduğunu göstermez. Süreleri kendi uygulamalarında kaydedin veya düzeltin.',
    ],
  'Open Timesheet': ['باز کردن تایم‌شیت', 'Zaman çizelgesini aç'],
  'Open Attendance': ['باز کردن حضور و غیاب', 'Katılım’ı aç'],
  Available: ['در دسترس', 'Müsait', 'of a person'],
  Busy: ['مشغول', 'Meşgul'],
  Away: ['دور از میز', 'Uzakta'],
  Unavailable: ['در دسترس نیست', 'Müsait değil'],
  'Not recorded': ['ثبت نشده', 'Kayıt yok'],
})
