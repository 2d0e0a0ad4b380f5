import { createText } from '#common/core/text/createText.ts'

/** What rules are told about themselves. */
export const textIn = createText({
  'Waiting for approval before this rule can prove itself in live work.': [
    'این قانون برای اثبات خود در کار واقعی منتظر تأیید است.',
    'Bu kural gerçek işte kendini göstermeden önce onay bekliyor.',
  ],
  'This rule is rejected. Only a workspace admin can approve it again before it can run live.': [
    'این قانون رد شده است. پیش از اجرای واقعی، فقط مدیر ورکاسپیس می‌تواند دوباره آن را تأیید کند.',
    'Bu kural reddedildi. Yeniden çalışabilmesi için yalnızca bir çalışma alanı yöneticisi onaylayabilir.',
  ],
  'Manual run is locked for non-admins until the rule is approved again.': [
    'تا تأیید دوبارهٔ قانون، اجرای دستی برای غیرمدیران بسته است.',
    'Kural yeniden onaylanana kadar elle çalıştırma yönetici olmayanlara kapalıdır.',
  ],
  'Latest run failed. Open run history and inspect the failed action or destination.': [
    'آخرین اجرا ناموفق بود. تاریخچهٔ اجرا را باز کنید و اقدام یا مقصد ناموفق را ببینید.',
    'Son çalışma başarısız oldu. Çalışma geçmişini açıp başarısız eyleme veya hedefe bakın.',
  ],
  'Latest run skipped. Filters or conditions are narrower than the current workflow.': [
    'آخرین اجرا رد شد. فیلترها یا شرط‌ها از گردش‌کار فعلی محدودترند.',
    'Son çalışma atlandı. Filtreler veya koşullar mevcut iş akışından daha dar.',
  ],
  'This rule is not proven yet. Use Test or Run now once to verify the first execution path.': [
    'این قانون هنوز آزموده نشده است. یک بار از «تست» یا «اجرای فوری» استفاده کنید تا نخستین مسیر اجرا روشن شود.',
    'Bu kural henüz denenmedi. İlk çalışma yolunu doğrulamak için bir kez Test et veya Şimdi çalıştır’ı kullanın.',
  ],
  'This rule has {0} actions. Strong, but worth watching in run history for noisy chains.': [
    'این قانون {0} اقدام دارد. قوی است، اما بهتر است در تاریخچهٔ اجرا مراقب زنجیره‌های پرسروصدا باشید.',
    'Bu kuralda {0} eylem var. Güçlü, ama gürültülü zincirler için çalışma geçmişinden izlemeye değer.',
  ],
  'This rule depends on the scheduled due-date sweep, so it fires from time passing, not only from edits.': [
    'این قانون به بررسی زمان‌بندی‌شدهٔ موعدها وابسته است، پس با گذشت زمان هم اجرا می‌شود، نه فقط با ویرایش.',
    'Bu kural zamanlanmış bitiş tarihi taramasına bağlıdır; yalnızca düzenlemeyle değil, zamanın geçmesiyle de çalışır.',
  ],
  'This rule is driven by the scheduled due-date sweep and should be used for date-arrival behavior.': [
    'این قانون با بررسی زمان‌بندی‌شدهٔ موعدها اجرا می‌شود و برای رسیدن تاریخ‌هاست.',
    'Bu kural zamanlanmış bitiş tarihi taramasıyla çalışır ve tarih geldiğinde olacaklar içindir.',
  ],

  Paused: ['متوقف', 'Duraklatıldı'],
  'Not proven yet': ['هنوز آزموده نشده', 'Henüz denenmedi'],
  Excellent: ['عالی', 'Mükemmel'],
  Healthy: ['سالم', 'Sağlıklı'],
  'Needs tuning': ['نیازمند تنظیم', 'Ayar gerekli'],
  'At risk': ['در خطر', 'Risk altında', 'a rule'],
  'Rule is paused, so it is not currently proving itself in live work.': [
    'قانون متوقف است و فعلاً در کار واقعی آزموده نمی‌شود.',
    'Kural duraklatıldı, bu yüzden şu anda gerçek işte denenmiyor.',
  ],
  'This rule has not run yet, so we do not have real execution confidence.': [
    'این قانون هنوز اجرا نشده، پس هنوز نمی‌توان به آن اطمینان داشت.',
    'Bu kural henüz çalışmadı, bu yüzden çalışacağına dair gerçek bir güven yok.',
  ],
  'This execution has no confirmed successful outcome yet.': [
    'این اجرا هنوز نتیجهٔ موفق تأییدشده‌ای ندارد.',
    'Bu çalışmanın henüz doğrulanmış başarılı bir sonucu yok.',
  ],
  'The most recent run failed.': ['آخرین اجرا ناموفق بود.', 'En son çalışma başarısız oldu.'],
  'The most recent run was skipped.': ['آخرین اجرا رد شد.', 'En son çalışma atlandı.'],
  '{0} recent run{1} failed.': ['{0} اجرای اخیر ناموفق بود.', 'Son çalışmalardan {0} tanesi başarısız oldu.'],
  '{0} recent run{1} skipped due to filters or conditions.': [
    '{0} اجرای اخیر به‌خاطر فیلترها یا شرط‌ها رد شد.',
    'Son çalışmalardan {0} tanesi filtreler veya koşullar yüzünden atlandı.',
  ],
  '{0} recent run{1} succeeded.': ['{0} اجرای اخیر موفق بود.', 'Son çalışmalardan {0} tanesi başarılı oldu.'],

  Success: ['موفق', 'Başarılı'],
  Failed: ['ناموفق', 'Başarısız'],
  Skipped: ['ردشده', 'Atlandı'],
  Running: ['در حال اجرا', 'Çalışıyor', 'a run'],
  Queued: ['در صف', 'Kuyrukta', 'a run'],
  Waiting: ['در انتظار', 'Bekliyor'],
  'Needs reconciliation': ['نیاز به بررسی نتیجه', 'Uzlaştırma gerekiyor'],
  Blocked: ['متوقف‌شده', 'Engellendi', 'a run'],
  Cancelled: ['لغوشده', 'İptal edildi'],
  Completed: ['تکمیل‌شده', 'Tamamlandı', 'a run'],
  Unconfirmed: ['تأییدنشده', 'Onaylanmamış'],

  'Overdue escalation': ['پیگیری کارهای عقب‌افتاده', 'Geciken işlerin takibi'],
  '{0} open tasks are overdue. Add a pack that escalates overdue work automatically.': [
    '{0} تسک باز عقب افتاده است. بسته‌ای اضافه کنید که کارهای عقب‌افتاده را خودکار پیگیری کند.',
    '{0} açık görev gecikti. Geciken işleri kendiliğinden öne çıkaran bir paket ekleyin.',
  ],
  'We found several overdue tasks in active work.': [
    'چند تسک عقب‌افتاده در کارهای جاری پیدا شد.',
    'Süren işlerde birkaç geciken görev bulundu.',
  ],
  'Bug triage coverage': ['رسیدگی به باگ‌ها', 'Hata önceliklendirme'],
  '{0} bug tasks are active. Engineering triage rules would help keep them moving.': [
    '{0} تسک باگ فعال است. قانون‌های رسیدگی مهندسی به پیش رفتن آن‌ها کمک می‌کند.',
    '{0} hata görevi etkin. Mühendislik kuralları ilerlemelerine yardımcı olur.',
  ],
  'Bug-heavy work benefits from triage and escalation automations.': [
    'کار پر از باگ از اتوماسیون‌های رسیدگی و پیگیری سود می‌برد.',
    'Hata ağırlıklı işlere önceliklendirme ve takip otomasyonları iyi gelir.',
  ],
  'Review workflow pack': ['بستهٔ گردش‌کار بازبینی', 'İnceleme akışı paketi'],
  '{0} tasks are sitting in Review. Product review rules can add checklists and follow-up automatically.': [
    '{0} تسک در بازبینی مانده است. قانون‌های بازبینی محصول می‌توانند چک‌لیست و پیگیری را خودکار اضافه کنند.',
    '{0} görev incelemede bekliyor. Ürün inceleme kuralları kontrol listesi ve takibi kendiliğinden ekleyebilir.',
  ],
  'We found a repeated review state pattern.': [
    'الگوی تکراری وضعیت بازبینی پیدا شد.',
    'Yinelenen bir inceleme durumu bulundu.',
  ],
  'Archive hygiene': ['نظم بایگانی', 'Arşiv düzeni'],
  'One archived task was found. Add archive and restore rules so nothing disappears silently.': [
    'یک تسک بایگانی‌شده پیدا شد. قانون‌های بایگانی و بازگردانی اضافه کنید تا چیزی بی‌خبر ناپدید نشود.',
    'Bir arşivlenmiş görev bulundu. Hiçbir şey sessizce kaybolmasın diye arşiv ve geri yükleme kuralları ekleyin.',
  ],
  '{0} archived tasks were found. Add archive and restore rules so nothing disappears silently.': [
    '{0} تسک بایگانی‌شده پیدا شد. قانون‌های بایگانی و بازگردانی اضافه کنید تا چیزی بی‌خبر ناپدید نشود.',
    '{0} arşivlenmiş görev bulundu. Hiçbir şey sessizce kaybolmasın diye arşiv ve geri yükleme kuralları ekleyin.',
  ],
  'Archive-heavy workflows benefit from restore and cleanup rules.': [
    'گردش‌کارهای پر از بایگانی از قانون‌های بازگردانی و پاک‌سازی سود می‌برند.',
    'Arşivin çok kullanıldığı akışlara geri yükleme ve temizlik kuralları iyi gelir.',
  ],
  'Assignment recovery': ['تعیین مسئول', 'Atama düzeltme'],
  '{0} tasks are currently unassigned. Add ownership rules before work starts slipping.': [
    '{0} تسک فعلاً مسئول ندارد. پیش از آن‌که کارها عقب بیفتد، قانون‌های مالکیت اضافه کنید.',
    '{0} görev şu anda atanmamış. İşler aksamadan sahiplik kuralları ekleyin.',
  ],
  'We found several tasks without owners.': ['چند تسک بدون مسئول پیدا شد.', 'Sahibi olmayan birkaç görev bulundu.'],

  'Several rules are waiting on matches': ['چند قانون منتظر مورد مناسب‌اند', 'Birkaç kural eşleşme bekliyor'],
  '{0} automations were skipped recently. Review trigger filters and workflow coverage so rules match real work more often.':
    [
      '{0} اتوماسیون به‌تازگی رد شده است. فیلترهای محرک و پوشش گردش‌کار را بازبینی کنید تا قانون‌ها بیشتر با کار واقعی جور شوند.',
      '{0} otomasyon son zamanlarda atlandı. Kurallar gerçek işle daha sık eşleşsin diye tetikleyici filtrelerini gözden geçirin.',
    ],
  'Recent runs show a repeated skipped pattern.': [
    'اجراهای اخیر الگوی تکراری رد شدن نشان می‌دهد.',
    'Son çalışmalarda yinelenen bir atlanma görülüyor.',
  ],
  'Some automations need attention': ['برخی اتوماسیون‌ها نیازمند توجه‌اند', 'Bazı otomasyonlar ilgi bekliyor'],
  '{0} automations failed recently. Engineering-style templates may help standardize follow-up and triage paths.': [
    '{0} اتوماسیون به‌تازگی ناموفق بوده است. قالب‌های مهندسی می‌توانند پیگیری و رسیدگی را یکدست کنند.',
    '{0} otomasyon son zamanlarda başarısız oldu. Mühendislik şablonları takip yollarını düzene sokabilir.',
  ],
  'Multiple automation failures were found in recent runs.': [
    'چند خطای اتوماسیون در اجراهای اخیر پیدا شد.',
    'Son çalışmalarda birden çok otomasyon hatası bulundu.',
  ],
  'Automation review queue is growing': ['صف بازبینی اتوماسیون‌ها بلند می‌شود', 'Otomasyon onay kuyruğu uzuyor'],
  '{0} rules are pending approval. Product-style review packs can help formalize approval-driven workflows.': [
    '{0} قانون منتظر تأیید است. بسته‌های بازبینی محصول به گردش‌کارهای تأییدمحور نظم می‌دهند.',
    '{0} kural onay bekliyor. Ürün inceleme paketleri onaya dayalı akışları düzene sokabilir.',
  ],
  'Several rules are waiting on approval before they can run live.': [
    'چند قانون پیش از اجرای واقعی منتظر تأیید است.',
    'Birkaç kural çalışmaya başlamadan önce onay bekliyor.',
  ],

  'Support department match': ['جور با بخش پشتیبانی', 'Destek bölümüne uygun'],
  'Support-flavored spaces or lists were detected. SLA and handoff packs should fit this workspace well.': [
    'فضاها یا لیست‌هایی از جنس پشتیبانی پیدا شد. بسته‌های SLA و تحویل به این ورکاسپیس می‌آید.',
    'Desteğe benzeyen alanlar veya listeler bulundu. SLA ve devir paketleri bu çalışma alanına uyar.',
  ],
  'List and space naming suggests support-style workflows.': [
    'نام لیست‌ها و فضاها از گردش‌کار پشتیبانی خبر می‌دهد.',
    'Liste ve alan adları destek akışlarına işaret ediyor.',
  ],
  'Engineering department match': ['جور با بخش مهندسی', 'Mühendislik bölümüne uygun'],
  'Engineering-style lists or spaces were detected. Triage and incident response automations are likely a good fit.': [
    'لیست‌ها یا فضاهایی از جنس مهندسی پیدا شد. اتوماسیون‌های رسیدگی و واکنش به رخداد احتمالاً مناسب‌اند.',
    'Mühendisliğe benzeyen listeler veya alanlar bulundu. Önceliklendirme ve olay müdahalesi otomasyonları uygun olabilir.',
  ],
  'We detected engineering-oriented naming patterns.': [
    'نام‌گذاری‌ها رنگ مهندسی دارند.',
    'Mühendislik odaklı adlandırmalar bulundu.',
  ],
  'Product workflow match': ['جور با گردش‌کار محصول', 'Ürün akışına uygun'],
  'Product/review spaces were detected. Review and onboarding packs can help standardize handoffs.': [
    'فضاهای محصول یا بازبینی پیدا شد. بسته‌های بازبینی و راه‌اندازی به یکدست شدن تحویل کمک می‌کنند.',
    'Ürün veya inceleme alanları bulundu. İnceleme ve başlangıç paketleri devirleri düzene sokabilir.',
  ],
  'Review and product naming patterns were found.': [
    'نام‌هایی از جنس بازبینی و محصول پیدا شد.',
    'İnceleme ve ürün adlandırmaları bulundu.',
  ],
  'Operations workflow match': ['جور با گردش‌کار عملیات', 'Operasyon akışına uygun'],
  'Operations-style workspaces were detected. Handoff and archive hygiene automations would likely help.': [
    'فضاهایی از جنس عملیات پیدا شد. اتوماسیون‌های تحویل و نظم بایگانی احتمالاً کمک می‌کنند.',
    'Operasyona benzeyen alanlar bulundu. Devir ve arşiv düzeni otomasyonları yardımcı olabilir.',
  ],
  'Operational naming patterns were found in your workspace.': [
    'در ورکاسپیس شما نام‌هایی از جنس عملیات پیدا شد.',
    'Çalışma alanınızda operasyonel adlandırmalar bulundu.',
  ],
})
