import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Security & Permissions': ['امنیت و مجوزها', 'Güvenlik ve izinler'],
  'Security policy saved': ['سیاست امنیتی ذخیره شد', 'Güvenlik ilkesi kaydedildi'],
  'Security policy was not saved': ['سیاست امنیتی ذخیره نشد', 'Güvenlik ilkesi kaydedilmedi'],
  'Save permissions': ['ذخیرهٔ مجوزها', 'İzinleri kaydet'],
  Invitations: ['دعوت‌ها', 'Davetler'],
  Permission: ['مجوز', 'İzin'],
  '{0} permission': ['{0} مجوز', '{0} izin'],
  '{0} permissions': ['{0} مجوز', '{0} izin'],
  '{0} for {1}': ['{0} برای {1}', '{1} için {0}'],
  'Only own items': ['فقط موارد خودشان', 'Yalnızca kendi öğeleri'],

  Guest: ['مهمان', 'Misafir'],
  'Limited Member': ['عضو محدود', 'Sınırlı üye'],
  Member: ['عضو', 'Üye'],
  Admin: ['مدیر', 'Yönetici'],

  'Invite Members': ['دعوت اعضا', 'Üye davet et'],
  'Gives permission to invite members to the Workspace.': [
    'اجازهٔ دعوت اعضا به ورکاسپیس را می‌دهد.',
    'Çalışma alanına üye davet etme izni verir.',
  ],
  'Invite Guests': ['دعوت مهمان‌ها', 'Misafir davet et'],
  'Gives permission to invite guests to the Workspace.': [
    'اجازهٔ دعوت مهمان‌ها به ورکاسپیس را می‌دهد.',
    'Çalışma alanına misafir davet etme izni verir.',
  ],
  'Invite Limited Members': ['دعوت اعضای محدود', 'Sınırlı üye davet et'],
  'Gives permission to invite limited members to the Workspace.': [
    'اجازهٔ دعوت اعضای محدود به ورکاسپیس را می‌دهد.',
    'Çalışma alanına sınırlı üye davet etme izni verir.',
  ],

  'MANAGE ACTIONS': ['مدیریت', 'YÖNETİM'],
  'Manage Users': ['مدیریت کاربران', 'Kullanıcıları yönet'],
  'View/manage members and invitations.': [
    'دیدن و مدیریت اعضا و دعوت‌ها.',
    'Üyeleri ve davetleri görüntüleyin ve yönetin.',
  ],
  'Manage Teams': ['مدیریت تیم‌ها', 'Ekipleri yönet'],
  'Create/edit/remove teams and team members.': [
    'ساخت، ویرایش و حذف تیم‌ها و اعضای آن‌ها.',
    'Ekipleri ve ekip üyelerini oluşturun, düzenleyin, kaldırın.',
  ],
  Git: ['گیت', 'Git'],
  'Use Git related features in workspace tasks.': [
    'استفاده از قابلیت‌های گیت در تسک‌های ورکاسپیس.',
    'Çalışma alanı görevlerinde Git özelliklerini kullanın.',
  ],
  'Edit Statuses': ['ویرایش وضعیت‌ها', 'Durumları düzenle'],
  'Create/edit/delete statuses.': ['ساخت، ویرایش و حذف وضعیت‌ها.', 'Durumları oluşturun, düzenleyin, silin.'],
  'Manage Tags': ['مدیریت برچسب‌ها', 'Etiketleri yönet'],
  'Create/edit/delete tags.': ['ساخت، ویرایش و حذف برچسب‌ها.', 'Etiketleri oluşturun, düzenleyin, silin.'],
  'Send Email': ['ارسال ایمیل', 'E-posta gönder'],
  'Send email from the workspace.': ['ارسال ایمیل از ورکاسپیس.', 'Çalışma alanından e-posta gönderebilir.'],
  'Add Email Accounts': ['افزودن حساب ایمیل', 'E-posta hesabı ekle'],
  'Add authorized email accounts.': ['افزودن حساب‌های ایمیل مجاز.', 'Posta kutusu bağlayabilir.'],

  'CUSTOM FIELDS': ['فیلدهای سفارشی', 'EK ALANLAR'],
  'Manage Custom Fields': ['مدیریت فیلدهای سفارشی', 'Ek alanları yönet'],
  'Create/edit/delete custom fields.': [
    'ساخت، ویرایش و حذف فیلدهای سفارشی.',
    'Ek alanları oluşturun, düzenleyin, silin.',
  ],
  'Pinned Custom Fields': ['فیلدهای سفارشی سنجاق‌شده', 'Sabitlenmiş ek alanlar'],
  'Pin custom fields across workspace.': [
    'سنجاق کردن فیلدهای سفارشی در سراسر ورکاسپیس.',
    'Ek alanları çalışma alanı genelinde sabitleyin.',
  ],

  'CREATE AND DELETE ACTIONS': ['ساخت و حذف', 'OLUŞTURMA VE SİLME'],
  'Custom Roles': ['نقش‌های سفارشی', 'Özel roller'],
  'Create/edit/delete custom roles.': [
    'ساخت، ویرایش و حذف نقش‌های سفارشی.',
    'Özel rolleri oluşturun, düzenleyin, silin.',
  ],
  'Create Spaces': ['ساخت فضا', 'Alan oluştur'],
  'Create spaces in workspace.': ['ساخت فضا در ورکاسپیس.', 'Çalışma alanında alan oluşturun.'],
  'Create Views': ['ساخت نما', 'Görünüm oluştur'],
  'Create and edit views on locations.': [
    'ساخت و ویرایش نما در فضاها و لیست‌ها.',
    'Konumlarda görünüm oluşturun ve düzenleyin.',
  ],
  'Delete Items': ['حذف موارد', 'Öğeleri sil'],
  'Delete items in workspace.': ['حذف موارد در ورکاسپیس.', 'Çalışma alanındaki öğeleri silin.'],

  'WORKSPACE ACTIONS': ['ورکاسپیس', 'ÇALIŞMA ALANI'],
  Exporting: ['خروجی گرفتن', 'Dışa aktarma'],
  'Export via workspace export settings.': [
    'خروجی گرفتن از بخش تنظیمات ورکاسپیس.',
    'Çalışma alanı ayarlarından dışa aktarın.',
  ],
  Importing: ['درون‌ریزی', 'İçe aktarma'],
  'Import tasks/workspace data.': [
    'درون‌ریزی تسک‌ها و داده‌های ورکاسپیس.',
    'Görevleri ve çalışma alanı verilerini içe aktarın.',
  ],
  'Workspace Integrations': ['یکپارچه‌سازی‌های ورکاسپیس', 'Çalışma alanı entegrasyonları'],
  'Setup third-party workspace integrations.': [
    'راه‌اندازی یکپارچه‌سازی با سرویس‌های دیگر.',
    'Üçüncü taraf entegrasyonlarını kurun.',
  ],
  'Manage Focus interruption rules': ['چه کسی می‌تواند تمرکز را بشکند', 'Odaklanmayı kimler bölebilir'],
  'Choose who can request urgent contact during Focus.': [
    'انتخاب کسانی که هنگام تمرکز می‌توانند تماس فوری بخواهند.',
    'Odaklanan birine acil durumda kimlerin ulaşabileceğini seçer.',
  ],
  'Workspace Permissions': ['مجوزهای ورکاسپیس', 'Çalışma alanı izinleri'],
  'Change workspace-level permissions.': [
    'تغییر مجوزها در سطح ورکاسپیس.',
    'Çalışma alanı düzeyindeki izinleri değiştirin.',
  ],
  'View Audit Logs': ['مشاهدهٔ گزارش‌های ممیزی', 'Denetim kayıtlarını görüntüle'],
  'View workspace audit logs.': [
    'مشاهدهٔ گزارش‌های ممیزی ورکاسپیس.',
    'Çalışma alanının denetim kayıtlarını görüntüleyin.',
  ],
  'Personal API Tokens': ['توکن‌های شخصی API', 'Kişisel API anahtarları'],
  'Use personal API token in workspace.': [
    'استفاده از توکن شخصی API در ورکاسپیس.',
    'Çalışma alanında kişisel API anahtarı kullanın.',
  ],

  'TIME TRACKING ACTIONS': ['ثبت زمان', 'ZAMAN TAKİBİ'],
  'View Team Timesheets': ['مشاهدهٔ کارکرد تیم', 'Ekip çizelgelerini görüntüle'],
  'View timesheets for other members.': [
    'مشاهدهٔ کارکرد اعضای دیگر.',
    'Diğer üyelerin zaman çizelgelerini görüntüleyin.',
  ],

  'AI ACTIONS': ['هوش مصنوعی', 'YAPAY ZEKÂ'],
  'Create Super Agents': ['ساخت ابرعامل‌ها', 'Süper ajan oluştur'],
  'Create super agents for workspace automations.': [
    'ساخت ابرعامل برای اتوماسیون‌های ورکاسپیس.',
    'Otomasyonlar için süper ajanlar oluşturabilir.',
  ],
})
