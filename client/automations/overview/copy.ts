import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'It names a stage or queue that nobody uses any more.': [
    'از مرحله یا صفی نام می‌برد که دیگر استفاده نمی‌شود.',
    'Artık kullanılmayan bir aşama veya kuyruğu anıyor.',
  ],
  'Has a draft that nobody has published': ['پیش‌نویسی منتشرنشده دارد', 'Yayınlanmamış taslağı var'],
  'This person is not in this workspace.': ['این فرد در این ورکاسپیس نیست.', 'Bu kişi bu çalışma alanında değil.'],
  'The person as whom it runs is not in this workspace.': [
    'کسی که این قانون به نام او اجرا می‌شود در این ورکاسپیس نیست.',
    'Kuralın adına çalıştığı kişi bu çalışma alanında değil.',
  ],
  'Choose a space for the new list': ['برای لیست جدید یک فضا انتخاب کنید', 'Yeni liste için bir alan seçin'],
  'Choose a valid calendar date.': ['یک تاریخ معتبر انتخاب کنید.', 'Geçerli bir tarih seçin.'],
  'Choose at least one recipient.': ['دست‌کم یک گیرنده انتخاب کنید.', 'En az bir alıcı seçin.'],
  'Choose at least one workspace member.': [
    'دست‌کم یک عضو ورکاسپیس را انتخاب کنید.',
    'Çalışma alanından en az bir üye seçin.',
  ],
  'Choose a relationship type.': ['نوع ارتباط را انتخاب کنید.', 'Bir ilişki türü seçin.'],
  'Confirm that matching tasks will move to Trash.': [
    'تأیید کنید که تسک‌های منطبق به سطل زباله می‌روند.',
    'Eşleşen görevlerin çöp kutusuna taşınacağını onaylayın.',
  ],
  Automations: ['اتوماسیون‌ها', 'Otomasyonlar'],
  'New automation': ['اتوماسیون جدید', 'Yeni otomasyon'],
  'Could not load automations.': ['اتوماسیون‌ها بارگذاری نشد.', 'Otomasyonlar yüklenemedi.'],
  'This may be out of date: the automations could not be read again.': [
    'شاید این‌ها به‌روز نباشد: اتوماسیون‌ها دوباره خوانده نشد.',
    'Bu eski olabilir: otomasyonlar yeniden okunamadı.',
  ],

  // Tabs
  Upcoming: ['پیش رو', 'Yaklaşan'],
  'Needs attention': ['نیازمند توجه', 'İlgi bekliyor', 'a rule'],
  History: ['تاریخچه', 'Geçmiş'],
  Connections: ['اتصال‌ها', 'Bağlantılar'],
  Usage: ['میزان استفاده', 'Kullanım'],

  // What narrows and sorts the rules
  'Search automations': ['جستجو در اتوماسیون‌ها', 'Otomasyonlarda ara'],
  State: ['وضعیت', 'Durum'],
  Test: ['آزمایش', 'Dene'],
  Sort: ['ترتیب', 'Sıra'],
  'Last edited by': ['آخرین ویرایش از', 'Son düzenleyen'],
  'More filters': ['فیلترهای بیشتر', 'Diğer filtreler'],
  Everyone: ['همه', 'Herkes'],
  Waiting: ['در انتظار', 'Bekliyor'],
  Healthy: ['سالم', 'Sağlıklı'],
  Skipped: ['ردشده', 'Atlandı'],
  'Has run': ['اجرا شده', 'Çalıştı'],
  'Never run': ['هرگز اجرا نشده', 'Hiç çalışmadı'],
  Health: ['سلامت', 'Sağlık'],
  'Last run': ['آخرین اجرا', 'Son çalışma'],
  Triggers: ['محرک‌ها', 'Tetikleyiciler'],
  Conditions: ['شرط‌ها', 'Koşullar'],
  Actions: ['اقدام‌ها', 'Eylemler', 'of a rule'],
  'Nothing found': ['چیزی پیدا نشد', 'Hiçbir şey bulunamadı'],
  'No automation fits the search and the filters.': [
    'هیچ اتوماسیونی با جستجو و فیلترها جور نیست.',
    'Arama ve filtrelere uyan otomasyon yok.',
  ],

  // Groups
  'Status & progress': ['وضعیت و پیشرفت', 'Durum ve ilerleme'],
  'Assignment & ownership': ['واگذاری و مالکیت', 'Atama ve sahiplik'],
  'Dates & urgency': ['تاریخ‌ها و فوریت', 'Tarihler ve aciliyet'],
  'Comments & collaboration': ['نظرها و همکاری', 'Yorumlar ve iş birliği'],
  'Other automations': ['اتوماسیون‌های دیگر', 'Diğer otomasyonlar'],
  'Show {0} more': ['نمایش {0} مورد دیگر', '{0} tane daha göster'],

  // A rule
  'Run now': ['اجرای فوری', 'Şimdi çalıştır'],
  Pause: ['توقف', 'Duraklat', 'a rule'],
  Resume: ['ادامه', 'Sürdür', 'a rule'],
  Disable: ['غیرفعال کردن', 'Devre dışı bırak'],
  Enable: ['فعال کردن', 'Etkinleştir'],
  'Publish draft': ['انتشار پیش‌نویس', 'Taslağı yayınla'],
  'Change workflow activation': ['تغییر فعال بودن گردش کار', 'İş akışının etkinliğini değiştir'],
  'Publish the reviewed draft for new events. Existing runs keep their original version; previously stopped paths are not revived.':
    [
      'پیش‌نویس بررسی‌شده برای رویدادهای تازه منتشر می‌شود. اجراهای موجود نسخهٔ خود را نگه می‌دارند و مسیرهای متوقف‌شده از سر گرفته نمی‌شوند.',
      'Taslak bundan sonraki olaylar için geçerli olur. Sürenler eski haliyle devam eder; durdurulmuş olanlar yeniden başlamaz.',
    ],
  'Only new events will run. Previously scheduled actions are not revived.': [
    'فقط برای رویدادهای تازه اجرا می‌شود. اقدام‌هایی که پیش‌تر برنامه‌ریزی شده بودند از سر گرفته نمی‌شوند.',
    'Yalnızca yeni olaylar için çalışır. Önceden planlanan eylemler yeniden başlamaz.',
  ],
  'Scheduled actions will be canceled. Previously created Tasks remain.': [
    'اقدام‌های برنامه‌ریزی‌شده لغو می‌شوند. تسک‌هایی که ساخته شده‌اند می‌مانند.',
    'Planlanan eylemler iptal edilir. Oluşturulmuş görevler kalır.',
  ],
  Duplicate: ['تکثیر', 'Çoğalt'],
  Review: ['بررسی', 'İncele'],
  'See run': ['دیدن اجرا', 'Çalışmayı gör'],
  'Run history': ['تاریخچهٔ اجرا', 'Çalışma geçmişi'],
  'Withdraw approval': ['پس گرفتن تأیید', 'Onayı geri al'],
  'Transfer ownership': ['واگذاری به همکار دیگر', 'Başkasına devret'],
  '{0} made this. It waits for your approval.': [
    'این را {0} ساخته و منتظر تأیید شماست.',
    'Bunu {0} hazırladı, onayınızı bekliyor.',
  ],
  'It waits for approval.': ['منتظر تأیید است.', 'Onay bekliyor.'],
  '{0}, {1}': ['{0}، {1}', '{0}, {1}'],
  'Choose the task on which it runs. What it does is real.': [
    'تسکی را انتخاب کنید که روی آن اجرا شود. کاری که می‌کند واقعی است.',
    'Üzerinde çalışacağı görevi seçin. Yaptıkları gerçektir.',
  ],
  'Automation paused': ['اتوماسیون متوقف شد', 'Otomasyon duraklatıldı'],
  'Automation resumed': ['اتوماسیون ادامه یافت', 'Otomasyon sürdürüldü'],
  'Automation disabled': ['اتوماسیون غیرفعال شد', 'Otomasyon devre dışı bırakıldı'],
  'Automation enabled': ['اتوماسیون فعال شد', 'Otomasyon etkinleştirildi'],
  'Could not update automation': ['اتوماسیون به‌روزرسانی نشد', 'Otomasyon güncellenemedi'],
  'Automation duplicated': ['از اتوماسیون نسخه‌ای ساخته شد', 'Otomasyon çoğaltıldı'],
  'Copies that write to customers are off until you switch them on, so that nobody gets anything twice.': [
    'نسخه‌هایی که برای مشتریان پیام می‌فرستند خاموش‌اند تا خودتان روشنشان کنید، و کسی پیامی را دو بار نمی‌گیرد.',
    'Müşterilere yazan kopyalar siz açana kadar kapalı kalır; böylece kimse iki kez almaz.',
  ],
  'Could not duplicate automation': ['از اتوماسیون نسخه‌ای ساخته نشد', 'Otomasyon çoğaltılamadı'],
  'Automation run started': ['اجرای اتوماسیون آغاز شد', 'Otomasyon çalışmaya başladı'],
  'A manual execution has been recorded for this rule.': [
    'یک اجرای دستی برای این قانون ثبت شد.',
    'Kural elle çalıştırıldı.',
  ],
  'Could not run automation': ['اتوماسیون اجرا نشد', 'Otomasyon çalıştırılamadı'],
  'Delete automation': ['حذف اتوماسیون', 'Otomasyonu sil'],
  'It stops at once, and what still waits in it is cancelled.': [
    'بی‌درنگ می‌ایستد و هر چه هنوز در آن منتظر است لغو می‌شود.',
    'Hemen durur ve içinde bekleyenler iptal edilir.',
  ],
  'Automation deleted': ['اتوماسیون حذف شد', 'Otomasyon silindi'],
  'Could not delete automation': ['اتوماسیون حذف نشد', 'Otomasyon silinemedi'],

  // Approvals
  Change: ['تغییر', 'Değiştir'],
  'Written by {0}. It would run as {1}, with their rights.': [
    'نوشتهٔ {0}. به نام {1} و با دسترسی‌های او اجرا می‌شود.',
    '{0} yazdı. {1} adına, onun yetkileriyle çalışır.',
  ],
  'Automation approved': ['اتوماسیون تأیید شد', 'Otomasyon onaylandı'],
  'Automation rejected': ['اتوماسیون رد شد', 'Otomasyon reddedildi'],
  'Could not update approval': ['تأیید به‌روزرسانی نشد', 'Onay güncellenemedi'],

  // Handing on
  'Who may not manage automations gets a rule that runs as them, once it is approved again.': [
    'کسی که اجازهٔ مدیریت اتوماسیون‌ها را ندارد قانونی می‌گیرد که پس از تأیید دوباره به نام خودش اجرا می‌شود.',
    'Otomasyonları yönetemeyen biri, yeniden onaylandıktan sonra kendi adına çalışan bir kural alır.',
  ],
  Transfer: ['انتقال', 'Devret'],
  'New owner': ['مالک تازه', 'Yeni sorumlu'],
  'Automation ownership transferred': ['مالکیت اتوماسیون منتقل شد', 'Otomasyonun sahipliği devredildi'],

  // Several at once
  'Select automations': ['انتخاب اتوماسیون‌ها', 'Otomasyon seç'],
  'Selected automations': ['اتوماسیون‌های انتخاب‌شده', 'Seçilen otomasyonlar'],
  '{0} selected': ['{0} انتخاب‌شده', '{0} seçildi'],
  'Select all': ['انتخاب همه', 'Tümünü seç'],
  Export: ['خروجی گرفتن', 'Dışa aktar'],
  'Delete {0} automation{1}?': ['{0} اتوماسیون حذف شود؟', '{0} otomasyon silinsin mi?'],
  'They stop at once, and what still waits in them is cancelled.': [
    'بی‌درنگ می‌ایستند و هر چه هنوز در آن‌ها منتظر است لغو می‌شود.',
    'Hemen dururlar ve içlerinde bekleyenler iptal edilir.',
  ],
  'Automations deleted': ['اتوماسیون‌ها حذف شدند', 'Otomasyonlar silindi'],
  'Automations duplicated': ['از اتوماسیون‌ها نسخه‌ای ساخته شد', 'Otomasyonlar çoğaltıldı'],
  'Automations paused': ['اتوماسیون‌ها متوقف شدند', 'Otomasyonlar duraklatıldı'],
  'Automations resumed': ['اتوماسیون‌ها ادامه یافتند', 'Otomasyonlar sürdürüldü'],
  'Automations exported': ['از اتوماسیون‌ها خروجی گرفته شد', 'Otomasyonlar dışa aktarıldı'],
  '{0} automation{1} updated.': ['{0} اتوماسیون به‌روزرسانی شد.', '{0} otomasyon güncellendi.'],
  'Could not update automations': ['اتوماسیون‌ها به‌روزرسانی نشدند', 'Otomasyonlar güncellenemedi'],
  'Could not export automations': ['از اتوماسیون‌ها خروجی گرفته نشد', 'Otomasyonlar dışa aktarılamadı'],

  // What comes next
  'Nothing is planned': ['چیزی در برنامه نیست', 'Planlanan bir şey yok'],
  'Automations on a schedule stand here, and those that wait for something.': [
    'اتوماسیون‌های زمان‌بندی‌شده و آن‌هایی که منتظر چیزی‌اند اینجا هستند.',
    'Zamanlanmış otomasyonlar ve bir şey bekleyenler burada durur.',
  ],
  'Edit schedule': ['ویرایش برنامه', 'Programı düzenle'],
  'Skip next': ['عبور از نوبت بعدی', 'Sonrakini atla'],
  'Pause for 24 hours': ['توقف برای ۲۴ ساعت', '24 saat duraklat'],
  'More upcoming dates': ['تاریخ‌های بعدی', 'Sonraki tarihler'],
  'Resting until {0}': ['در توقف تا {0}', '{0} tarihine kadar dinleniyor'],
  'No further run is planned.': ['اجرای دیگری برنامه‌ریزی نشده است.', 'Planlanmış başka bir çalışma yok.'],
  'Solar Hijri': ['هجری شمسی', 'Hicri Şemsi'],
  Gregorian: ['میلادی', 'Miladi'],
  'Could not save. Try again.': ['ذخیره انجام نشد. دوباره تلاش کنید.', 'Kaydedilemedi. Tekrar deneyin.'],
  'It works again, but what had failed before is still to be done.': [
    'دوباره کار می‌کند، اما آنچه پیش‌تر انجام نشده بود هنوز مانده است.',
    'Yeniden çalışıyor, ama önceden yapılamayanlar hâlâ bekliyor.',
  ],
  '{0} failed': ['{0} ناموفق', '{0} başarısız', 'runs'],
  '{0} runs': ['{0} اجرا', '{0} çalışma'],
  'goes on {0}': ['ادامه در {0}', '{0} sürer'],

  // What has been
  'All is well': ['همه چیز خوب است', 'Her şey yolunda'],
  'Automations that failed or wait for an approval stand here.': [
    'اتوماسیون‌های ناموفق یا منتظر تأیید اینجا هستند.',
    'Başarısız olan veya onay bekleyen otomasyonlar burada durur.',
  ],
  'Nothing has run yet': ['هنوز چیزی اجرا نشده', 'Henüz bir şey çalışmadı'],
  'What automations do is kept here.': [
    'کاری که اتوماسیون‌ها می‌کنند اینجا می‌ماند.',
    'Otomasyonların yaptıkları burada saklanır.',
  ],
  '{0} of {1} automations are active. Runs so far: {2}.': [
    '{0} از {1} اتوماسیون فعال است. شمار اجراها تاکنون: {2}.',
    '{1} otomasyondan {0} tanesi aktif. Şimdiye kadarki çalışmalar: {2}.',
  ],

  // Where events come from
  'Docs, Clips, Vault, Attendance': ['اسناد، کلیپ‌ها، گاوصندوق، حضور و غیاب', 'Belgeler, Klipler, Kasa, Katılım'],
  'Live task mutations + scheduled due-date sweep': [
    'تغییرهای زندهٔ تسک‌ها + بررسی زمان‌بندی‌شدهٔ سررسیدها',
    'Görevlerdeki değişiklikler ve yaklaşan tarihler',
  ],
  'Message send + reaction flows': ['فرستادن پیام + واکنش‌ها', 'Mesaj gönderme + tepkiler'],
  'Assignments + submission updates': ['درخواست‌ها + پاسخ‌های رسیده', 'Atamalar + gönderim güncellemeleri'],
  'Membership create, remove, and role changes': [
    'پیوستن و رفتن اعضا، و تغییر نقش‌ها',
    'Üyelerin katılması, ayrılması ve rol değişiklikleri',
  ],
  'Cross-product emitters': ['رویدادهای بخش‌های دیگر', 'Diğer uygulamalardaki olaylar'],
  Live: ['زنده', 'Canlı'],
  'Scheduled + Live change detection': ['زمان‌بندی‌شده + تشخیص زندهٔ تغییر', 'Değişiklikler ve zamanlamalar'],

  // While there is no rule
  'What should happen by itself?': ['چه کاری خودش انجام شود؟', 'Kendiliğinden ne olsun?'],
  'Pick a sentence and change its words. Nothing happens until you save it.': [
    'جمله‌ای را انتخاب کنید و کلمه‌هایش را عوض کنید. تا ذخیره نکنید، هیچ اتفاقی نمی‌افتد.',
    'Bir cümle seçin, sözcüklerini değiştirin. Kaydedene kadar hiçbir şey olmaz.',
  ],

  // What concerns all rules
  'Automation packs': ['بسته‌های اتوماسیون', 'Otomasyon paketleri'],
  'Import automations': ['درون‌ریزی اتوماسیون‌ها', 'Otomasyonları içe aktar'],
  'Audit history': ['تاریخچهٔ تغییرها', 'Değişiklik geçmişi'],
})
