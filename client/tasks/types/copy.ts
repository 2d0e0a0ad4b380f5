import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Task Types': ['انواع تسک', 'Görev türleri'],
  'What a task can be in this workspace: a milestone, a document, a deal.': [
    'یک تسک در این ورکاسپیس چه می‌تواند باشد: مایلستون، سند، معامله.',
    'Bu çalışma alanında bir görev ne olabilir: kilometre taşı, belge, anlaşma.',
  ],
  'Add task type': ['افزودن نوع تسک', 'Görev türü ekle'],
  'Edit task type': ['ویرایش نوع تسک', 'Görev türünü düzenle'],
  Icon: ['آیکن', 'Simge'],
  'Created by': ['سازنده', 'Oluşturan'],
  '(default)': ['(پیش‌فرض)', '(varsayılan)'],
  Added: ['افزوده شد', 'Eklendi'],
  'Add {0}': ['افزودن {0}', '{0} ekle'],
  Suggestions: ['پیشنهادها', 'Öneriler'],
  'There is a task type named “{0}” already.': [
    'نوع تسکی با نام «{0}» از قبل هست.',
    '“{0}” adlı bir görev türü zaten var.',
  ],
  'Nobody can choose it any more. Tasks that have it keep it.': [
    'دیگر کسی نمی‌تواند آن را انتخاب کند. تسک‌هایی که این نوع را دارند آن را نگه می‌دارند.',
    'Artık kimse bunu seçemez. Bu türdeki görevler türünü korur.',
  ],
  ', ': ['، ', ', '],
  IT: ['فناوری اطلاعات', 'BT'],
  'Software Development': ['توسعهٔ نرم‌افزار', 'Yazılım geliştirme'],
  'Creative & Design': ['خلاقیت و طراحی', 'Yaratıcılık ve tasarım'],
  Marketing: ['بازاریابی', 'Pazarlama'],
  'Finance & Accounting': ['مالی و حسابداری', 'Finans ve muhasebe'],
  Operations: ['عملیات', 'Operasyon'],
  'Personal Use': ['استفادهٔ شخصی', 'Kişisel kullanım'],
  PMO: ['دفتر مدیریت پروژه', 'PMO'],
  'HR & Recruiting': ['منابع انسانی و جذب', 'İK ve işe alım'],
  'Sales & CRM': ['فروش و CRM', 'Satış ve CRM'],
  'Task type not saved': ['نوع تسک ذخیره نشد', 'Görev türü kaydedilmedi'],
  'Task type not deleted': ['نوع تسک حذف نشد', 'Görev türü silinmedi'],
  'Identify and track software bugs for resolution.': [
    'باگ‌های نرم‌افزار را بیابید و تا رفع پیگیری کنید.',
    'Yazılım hatalarını belirleyin ve çözülene kadar izleyin.',
  ],
  'Plan and monitor marketing or promotional campaigns.': [
    'کمپین‌های بازاریابی یا تبلیغاتی را برنامه‌ریزی و پایش کنید.',
    'Pazarlama veya tanıtım kampanyalarını planlayın ve izleyin.',
  ],
  'Manage creation and publication of content assets.': [
    'ساخت و انتشار محتوا را مدیریت کنید.',
    'İçeriklerin hazırlanmasını ve yayımlanmasını yönetin.',
  ],
  'Track business opportunities and deal progress.': [
    'فرصت‌های تجاری و پیشرفت معامله‌ها را پیگیری کنید.',
    'İş fırsatlarını ve anlaşmaların ilerleyişini izleyin.',
  ],
  'Set and monitor progress towards specific goals.': [
    'هدف تعیین کنید و پیشرفت به سوی آن را بسنجید.',
    'Belirli hedefler koyun ve ilerlemeyi izleyin.',
  ],
  'Organize high-level initiatives across teams.': [
    'طرح‌های کلان را میان تیم‌ها سامان دهید.',
    'Ekipler arası üst düzey girişimleri düzenleyin.',
  ],
  'Track measurable outcomes for strategic objectives.': [
    'نتیجه‌های سنجش‌پذیر هدف‌های راهبردی را پیگیری کنید.',
    'Stratejik amaçların ölçülebilir sonuçlarını izleyin.',
  ],
  'Manage potential clients and lead lifecycle.': [
    'مشتریان بالقوه و چرخهٔ سرنخ‌ها را مدیریت کنید.',
    'Potansiyel müşterileri ve süreçlerini yönetin.',
  ],
  'Define measurable targets to align team efforts.': [
    'هدف‌های سنجش‌پذیر بگذارید تا کار تیم هم‌سو شود.',
    'Ekibin çabasını hizalamak için ölçülebilir hedefler belirleyin.',
  ],
  'Track interactions and records related to people.': [
    'تعامل‌ها و سوابق مربوط به افراد را پیگیری کنید.',
    'Kişilerle ilgili etkileşimleri ve kayıtları izleyin.',
  ],
  'Manage complex work across milestones and tasks.': [
    'کارهای پیچیده را در قالب مایلستون‌ها و تسک‌ها مدیریت کنید.',
    'Karmaşık işleri kilometre taşları ve görevlerle yönetin.',
  ],
  'Handle incoming requests from stakeholders.': [
    'به درخواست‌های ذی‌نفعان رسیدگی کنید.',
    'Paydaşlardan gelen talepleri ele alın.',
  ],
  'Allocate and monitor resources across teams.': [
    'منابع را میان تیم‌ها تخصیص دهید و پایش کنید.',
    'Kaynakları ekiplere dağıtın ve izleyin.',
  ],
  'Capture user requirements and acceptance criteria.': [
    'نیازهای کاربر و معیارهای پذیرش را ثبت کنید.',
    'Kullanıcı gereksinimlerini ve kabul ölçütlerini kaydedin.',
  ],
})
