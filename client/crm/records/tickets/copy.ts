import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Ticket split and merge': ['تفکیک و ادغام درخواست', 'Talebi bölme ve birleştirme'],
  'Review original versions while preserving independent conversations, files and permissions.': [
    'نسخه‌های اصلی را بازبینی کنید؛ گفتگوها، فایل‌ها و دسترسی‌ها مستقل می‌مانند.',
    'Asıl sürümleri gözden geçirin; sohbetler, dosyalar ve izinler bağımsız kalır.',
  ],
  'Original customer': ['مشتری اصلی', 'Asıl müşteri'],
  'Current status': ['وضعیت فعلی', 'Mevcut durum'],
  'I reviewed the original cases and the reversal.': [
    'درخواست‌های اصلی و واگرد را بازبینی کردم.',
    'Asıl talepleri ve geri almayı gözden geçirdim.',
  ],
  'Apply reviewed undo': ['اعمال واگرد بازبینی‌شده', 'İncelenen geri almayı uygula'],
  'Split off a ticket': ['جدا کردن یک درخواست', 'Yeni bir talep ayır'],
  'It gets the same customer and people. This ticket stays as it is.': [
    'مشتری و افراد آن همان‌ها هستند. این درخواست همان‌طور که هست می‌ماند.',
    'Aynı müşteriyi ve kişileri alır. Bu talep olduğu gibi kalır.',
  ],
  Split: ['تفکیک', 'Böl'],
  'Split off': ['جداشده', 'Ayrılan'],
  'Original ticket': ['درخواست اصلی', 'Asıl talep'],
  'This ticket': ['این درخواست', 'Bu talep'],
  Merge: ['ادغام', 'Birleştir'],
  'Merge into another ticket': ['ادغام در درخواستی دیگر', 'Başka bir talebe birleştir'],
  'Merge and close this one': ['ادغام و بستن این درخواست', 'Birleştir ve bunu kapat'],
  'This ticket was merged into another one, where it goes on:': [
    'این درخواست در درخواست دیگری ادغام شده است و آنجا ادامه می‌یابد:',
    'Bu talep başka bir talebe birleştirildi ve orada devam ediyor:',
  ],
  'Merged ticket': ['درخواست ادغام‌شده', 'Birleştirilen talep'],
  'Choose a ticket': ['انتخاب درخواست', 'Talep seçin'],
  'Ticket that goes on': ['درخواستی که ادامه می‌یابد', 'Devam eden talep'],
  'You may only read this ticket. To merge two, you have to be able to edit both.': [
    'این درخواست را فقط می‌توانید بخوانید. برای ادغام باید بتوانید هر دو را ویرایش کنید.',
    'Bu talebi yalnızca okuyabilirsiniz. Birleştirmek için ikisini de düzenleyebilmelisiniz.',
  ],
  'Nobody works on this ticket any more. Open it again if there is still something to do.': [
    'دیگر کسی روی این درخواست کار نمی‌کند. اگر هنوز کاری مانده، آن را دوباره باز کنید.',
    'Bu talep üzerinde artık kimse çalışmıyor. Yapılacak bir şey kaldıysa yeniden açın.',
  ],
  'Undo the merge': ['واگرد ادغام', 'Birleştirmeyi geri al'],
  'Undo the split': ['واگرد تفکیک', 'Bölmeyi geri al'],
  'The merged ticket opens again. Each keeps its notes, links and people.': [
    'درخواست ادغام‌شده دوباره باز می‌شود. یادداشت‌ها، پیوندها و افراد هر کدام می‌مانند.',
    'Birleştirilen talep yeniden açılır. Her biri notlarını, bağlantılarını ve kişilerini korur.',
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
  'Service effort and capacity': ['کار و ظرفیت خدمات', 'Hizmet eforu ve kapasitesi'],
  'Time comes from the original Timesheet. Only explicitly billable entries count as billable; this view does not calculate invoice amounts.':
    [
      'زمان از تایم‌شیت اصلی خوانده می‌شود. فقط ثبت‌های صریحاً قابل‌صورت‌حساب جمع می‌شوند؛ این نما مبلغ فاکتور محاسبه نمی‌کند.',
      'Süre asıl zaman çizelgesinden gelir. Yalnızca açıkça faturalandırılabilir kayıtlar öyle sayılır; bu görünüm fatura tutarı hesaplamaz.',
    ],
  'From date; Gregorian, UTC': ['از تاریخ؛ میلادی، UTC', 'Başlangıç tarihi; Miladi, UTC'],
  'Through date; Gregorian, UTC': ['تا تاریخ؛ میلادی، UTC', 'Bitiş tarihi; Miladi, UTC'],
  'Show period': ['نمایش بازه', 'Dönemi göster'],
  'My connected Task effort': ['زمان کار من روی کارهای متصل', 'Bağlı görevlerdeki eforum'],
  Billable: ['قابل صورت‌حساب', 'Faturalandırılabilir'],
  'Non-billable': ['غیرقابل صورت‌حساب', 'Faturalandırılmaz'],
  '{0} hours': ['{0} ساعت', '{0} saat'],
  'No permitted entries for connected Tasks in this period.': [
    'در این بازه، ثبت زمان قابل مشاهده‌ای برای کارهای متصل وجود ندارد.',
    'Bu dönemde bağlı görevler için görebileceğiniz kayıt yok.',
  ],
  'Earlier entries are in the Timesheet.': [
    'ثبت‌های قدیمی‌تر در تایم‌شیت هستند.',
    'Daha eski kayıtlar zaman çizelgesinde.',
  ],
  'Permitted attendance capacity': ['ظرفیت حضور قابل مشاهده', 'Görebileceğiniz çalışma kapasitesi'],
  'Attendance capacity shows for a year at most. Choose a shorter period to see it.': [
    'ظرفیت حضور حداکثر برای یک سال نمایش داده می‌شود. برای دیدن آن بازه کوتاه‌تری انتخاب کنید.',
    'Çalışma kapasitesi en fazla bir yıl için gösterilir. Görmek için daha kısa bir dönem seçin.',
  ],
  'Scheduled shifts': ['شیفت‌های برنامه‌ریزی‌شده', 'Planlanan vardiyalar'],
  'Recorded attendance': ['حضور ثبت‌شده', 'Kayıtlı çalışma'],
  'Shifts and attendance do not establish uncommitted capacity or billable effort. Open the original app to record or correct time.':
    [
      'شیفت و حضور، ظرفیت تعهدنشده یا زمان قابل‌صورت‌حساب را تعیین نمی‌کنند. برای ثبت یا اصلاح، برنامه اصلی را باز کنید.',
      'Vardiyalar ve çalışma kayıtları boş kapasiteyi ya da faturalandırılabilir eforu belirlemez. Süre kaydetmek veya düzeltmek için asıl uygulamayı açın.',
    ],
  'Open Timesheet': ['باز کردن تایم‌شیت', 'Zaman çizelgesini aç'],
  'Open Attendance': ['باز کردن حضور و غیاب', 'Yoklamayı aç'],
  Available: ['در دسترس', 'Müsait', 'of a person'],
  Busy: ['مشغول', 'Meşgul'],
  Away: ['دور از میز', 'Uzakta'],
  Unavailable: ['در دسترس نیست', 'Müsait değil'],
  'Not recorded': ['ثبت نشده', 'Kayıt yok'],
})
