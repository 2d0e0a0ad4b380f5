import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { textIn } = defineCopy({
  'Workspace access is still loading.': [
    'دسترسی ورکاسپیس هنوز در حال بارگذاری است.',
    'Çalışma alanı erişimi hâlâ yükleniyor.',
  ],
  'Ririda staff access required.': ['دسترسی کارکنان ریریدا لازم است.', 'Bunu yalnızca Ririda çalışanları açabilir.'],
  'Disabled by Platform Admin': ['مدیر پلتفرم غیرفعال کرده است', 'Platform Yönetimi tarafından kapatıldı'],
  'Platform operations do not include workspace content access.': [
    'عملیات پلتفرم شامل دسترسی به محتوای ورکاسپیس نیست.',
    'Platformu yönetenler, çalışma alanlarının içindekileri göremez.',
  ],
  'Only the Ririda platform admin account can access platform operations.': [
    'فقط حساب مدیر پلتفرم ریریدا به عملیات پلتفرم دسترسی دارد.',
    'Bunu yalnızca Ririda platformunun yöneticisi açabilir.',
  ],
  'Forms are unavailable in this workspace.': [
    'فرم‌ها در این ورکاسپیس در دسترس نیستند.',
    'Bu çalışma alanında formlar kullanılamıyor.',
  ],
  'Only members with team-management access can manage teams.': [
    'فقط اعضایی که دسترسی مدیریت تیم دارند می‌توانند تیم‌ها را مدیریت کنند.',
    'Ekipleri yalnızca bu izni olanlar yönetebilir.',
  ],
  'Only the workspace owner can open this settings section.': [
    'فقط مالک ورکاسپیس می‌تواند این بخش از تنظیمات را باز کند.',
    'Bu ayar bölümünü yalnızca çalışma alanı sahibi açabilir.',
  ],
  'Office Automation is unavailable in this workspace.': [
    'اتوماسیون اداری در این ورکاسپیس در دسترس نیست.',
    'Ofis Otomasyonu bu çalışma alanında kullanılamıyor.',
  ],
  'Only workspace admins and owners can open Task Automation.': [
    'فقط مدیران و مالکان ورکاسپیس می‌توانند اتوماسیون تسک را باز کنند.',
    'Görev Otomasyonunu yalnızca çalışma alanı yöneticileri ve sahipleri açabilir.',
  ],
  'Only workspace admins and owners can manage workspace settings.': [
    'فقط مدیران و مالکان ورکاسپیس می‌توانند تنظیمات آن را مدیریت کنند.',
    'Çalışma alanı ayarlarını yalnızca yöneticiler ve sahipler yönetebilir.',
  ],
  'Active internal workspace membership is required for email hosting and original request recovery.': [
    'برای میزبانی ایمیل و بازیابی درخواست اصلی، عضویت داخلی و فعال در ورکاسپیس لازم است.',
    'E-posta adreslerini yönetmek için bu çalışma alanının üyesi olmalısınız.',
  ],
  'Active internal workspace membership is required for email and original request recovery.': [
    'برای ایمیل و بازیابی درخواست اصلی، عضویت داخلی و فعال در ورکاسپیس لازم است.',
    'E-posta kullanmak için bu çalışma alanının üyesi olmalısınız.',
  ],
  'Task edit access is required to review task changes.': [
    'برای بررسی تغییرهای تسک، دسترسی ویرایش تسک لازم است.',
    'Görev değişikliklerine bakmak için görevleri düzenleme izniniz olmalı.',
  ],
  'Only workspace admins and owners can manage people.': [
    'فقط مدیران و مالکان ورکاسپیس می‌توانند افراد را مدیریت کنند.',
    'Kişileri yalnızca çalışma alanı yöneticileri ve sahipleri yönetebilir.',
  ],
  'Only members with role-management access can manage roles and permissions.': [
    'فقط اعضایی که دسترسی مدیریت نقش دارند می‌توانند نقش‌ها و مجوزها را مدیریت کنند.',
    'Rolleri ve izinleri yalnızca bu izni olanlar yönetebilir.',
  ],
  'This server does not open this to your account yet. Whoever runs it can add your address to PREVIEW_ACCOUNTS.': [
    'این سرور هنوز این بخش را برای حساب شما باز نکرده است. گردانندهٔ آن می‌تواند نشانی شما را به PREVIEW_ACCOUNTS بیفزاید.',
    'Bu sunucu bunu hesabınıza henüz açmıyor. Sunucuyu işleten kişi adresinizi PREVIEW_ACCOUNTS ayarına ekleyebilir.',
  ],
  'Ask your workspace owner for CRM access.': [
    'برای دسترسی به مدیریت مشتریان از مالک ورکاسپیس درخواست کنید.',
    'CRM erişimi için çalışma alanı sahibinize başvurun.',
  ],
})
