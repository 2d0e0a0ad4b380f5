import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Step {0} of {1}': ['گام {0} از {1}', 'Adım {0}/{1}'],
  'Workspace setup progress': ['پیشرفت راه‌اندازی ورکاسپیس', 'Çalışma alanı kurulumunun ilerlemesi'],
  'Begin with a few lists?': ['می‌خواهید با چند لیست آماده شروع کنید؟', 'Birkaç listeyle başlamak ister misiniz?'],
  'Add fields for your tasks?': ['برای تسک‌هایتان فیلد اضافه شود؟', 'Görevlerinize ek bilgi alanları eklensin mi?'],
  'Add two example tasks?': ['دو تسک نمونه اضافه شود؟', 'İki örnek görev eklensin mi?'],
  'This is what you get': ['این چیزی است که ساخته می‌شود', 'Oluşturulacaklar'],
  'Use Templates': ['استفاده از قالب‌ها', 'Şablonları kullan'],
  'Remove template': ['برداشتن قالب', 'Şablonu kaldır', 'from what is being made'],
  Skip: ['رد کردن', 'Atla'],
  'Skip all': ['رد کردن همه', 'Tümünü atla'],
  'Add these': ['افزودن این‌ها', 'Bunları ekle'],
  'Create workspace': ['ساخت ورکاسپیس', 'Çalışma alanı oluştur'],
  'Creating…': ['در حال ایجاد…', 'Oluşturuluyor…'],
  Template: ['قالب', 'Şablon', 'with which work begins'],
  'Start from scratch': ['شروع از صفر', 'Sıfırdan başla'],
  Fields: ['فیلدها', 'Alanlar', 'of tasks'],
  'Example tasks': ['تسک‌های نمونه', 'Örnek görevler'],
  'Invite teammates after creating this workspace': [
    'دعوت هم‌تیمی‌ها پس از ساخت این ورکاسپیس',
    'Bu çalışma alanını oluşturduktan sonra ekip arkadaşlarını davet et',
  ],
  'The workspace is created first. Then you can choose people and access in the usual invitation form, or do this later from People.':
    [
      'ابتدا ورکاسپیس ساخته می‌شود. سپس می‌توانید افراد و دسترسی‌ها را در فرم معمول دعوت انتخاب کنید، یا بعداً از بخش افراد این کار را انجام دهید.',
      'Önce çalışma alanı oluşturulur. Ardından kişileri ve erişimi her zamanki davet formunda seçebilir ya da bunu daha sonra Kişiler bölümünden yapabilirsiniz.',
    ],
})
