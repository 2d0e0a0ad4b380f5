import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Preferences: ['ترجیحات', 'Tercihler'],
  'Interaction settings saved': ['تنظیمات تعامل ذخیره شد', 'Etkileşim ayarları kaydedildi'],
  'Interaction settings were not saved': ['تنظیمات تعامل ذخیره نشد', 'Etkileşim ayarları kaydedilmedi'],
  'Save changes': ['ذخیره تغییرات', 'Değişiklikleri kaydet'],

  'New connections': ['اتصال‌های جدید', 'Yeni bağlantılar'],
  'Who may find this workspace, and ask it to work together.': [
    'چه کسانی می‌توانند این ورکاسپیس را پیدا کنند و درخواست همکاری بفرستند.',
    'Bu çalışma alanını kimlerin bulabileceği ve birlikte çalışmayı isteyebileceği.',
  ],
  'Other workspaces can find this one': [
    'ورکاسپیس‌های دیگر می‌توانند این یکی را پیدا کنند',
    'Diğer çalışma alanları bunu bulabilir',
  ],
  'By its name, when somebody there looks for a workspace to connect.': [
    'با نامش، وقتی کسی آنجا دنبال ورکاسپیسی برای اتصال می‌گردد.',
    'Oradan biri bağlanacak bir çalışma alanı aradığında, adıyla.',
  ],
  'Receive requests': ['دریافت درخواست‌ها', 'İstek al'],
  'Your admins decide about each of them.': [
    'مدیران شما دربارهٔ هر یک تصمیم می‌گیرند.',
    'Her biri hakkında yöneticileriniz karar verir.',
  ],
  'Propose a full member connection': ['پیشنهاد اتصال کامل اعضا', 'İki taraftaki herkesi öner'],
  'Requests of this workspace begin with everybody of both sides. You can choose otherwise each time.': [
    'درخواست‌های این ورکاسپیس با همهٔ افراد دو طرف شروع می‌شود. هر بار می‌توانید طور دیگری انتخاب کنید.',
    'Bu çalışma alanının istekleri iki taraftaki herkesle başlar. Her seferinde farklı seçebilirsiniz.',
  ],

  'Blocked workspaces': ['ورکاسپیس‌های مسدود', 'Engellenen çalışma alanları'],
  'They neither find this workspace nor ask it. Existing connections stay as they are.': [
    'نه این ورکاسپیس را پیدا می‌کنند و نه می‌توانند درخواست بفرستند. اتصال‌های موجود همان‌طور می‌مانند.',
    'Bu çalışma alanını bulamaz ve ona istek gönderemezler. Var olan bağlantılar olduğu gibi kalır.',
  ],
  Unblock: ['رفع مسدودی', 'Engeli kaldır'],
  'Unblock {0}': ['رفع مسدودی {0}', '{0} engelini kaldır'],

  'Default connection': ['اتصال پیش‌فرض', 'Varsayılan bağlantı'],
  'It is chosen already when somebody sends a task to a connected workspace.': [
    'وقتی کسی تسکی را به ورکاسپیس متصل می‌فرستد، این از پیش انتخاب شده است.',
    'Biri bağlı bir çalışma alanına görev gönderdiğinde bu önceden seçilidir.',
  ],
  'Default interaction updated': ['تعامل پیش‌فرض به‌روزرسانی شد', 'Varsayılan etkileşim güncellendi'],
  'Default interaction was not updated': ['تعامل پیش‌فرض به‌روزرسانی نشد', 'Varsayılan etkileşim güncellenmedi'],
  'Up to {0} of shared files': ['تا {0} فایل مشترک', 'En fazla {0} ortak dosya'],
})
