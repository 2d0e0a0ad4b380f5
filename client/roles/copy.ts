import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Roles & Permissions': ['نقش‌ها و مجوزها', 'Roller ve izinler'],
  'Manage access control for your workspace': [
    'دسترسی‌های ورکاسپیس خود را مدیریت کنید',
    'Çalışma alanınızın erişimini yönetin',
  ],
  'Create Role': ['ایجاد نقش', 'Rol oluştur'],
  'Edit Role': ['ویرایش نقش', 'Rolü düzenle'],
  'Create New Role': ['ایجاد نقش جدید', 'Yeni rol oluştur'],
  'Role Name': ['نام نقش', 'Rol adı'],
  'e.g., Manager, Developer, Designer': ['مثلاً مدیر، توسعه‌دهنده، طراح', 'örn. Yönetici, Geliştirici, Tasarımcı'],
  'Set as default role for new members': ['نقش پیش‌فرض اعضای جدید', 'Yeni üyelerin varsayılan rolü yap'],
  'To change it, choose another role as the default.': [
    'برای تغییر، نقش دیگری را پیش‌فرض کنید.',
    'Değiştirmek için başka bir rolü varsayılan yapın.',
  ],
  Permissions: ['مجوزها', 'İzinler'],
  'Access preset': ['الگوی دسترسی', 'Erişim şablonu'],
  'Custom access': ['دسترسی سفارشی', 'Özel erişim'],
  Update: ['به‌روزرسانی', 'Güncelle'],
  Default: ['پیش‌فرض', 'Varsayılan'],
  'Delete {0}': ['حذف {0}', '{0} rolünü sil'],
  'Roles could not be loaded': ['نقش‌ها بارگذاری نشدند', 'Roller yüklenemedi'],
  'People with this role may do everything.': [
    'افرادی که این نقش را دارند هر کاری می‌توانند بکنند.',
    'Bu role sahip kişiler her şeyi yapabilir.',
  ],

  'Admin is a built-in role and cannot be duplicated.': [
    'نقش مدیر از پیش وجود دارد و تکرارشدنی نیست.',
    'Yönetici hazır bir roldür ve çoğaltılamaz.',
  ],
  'A role named “{0}” already exists.': ['نقشی با نام «{0}» از قبل وجود دارد.', '“{0}” adlı bir rol zaten var.'],
  'Roles of your own': ['نقش‌های خودتان', 'Kendi rolleriniz'],
  'For people who may do something else than the four levels below.': [
    'برای کسانی که اجازه‌هایشان با چهار سطح پایین فرق دارد.',
    'Aşağıdaki dört düzeyden farklı yetkileri olan kişiler için.',
  ],
  'Edit roles': ['ویرایش نقش‌ها', 'Rolleri düzenle'],
  'Role created': ['نقش ساخته شد', 'Rol oluşturuldu'],
  'Delete role': ['حذف نقش', 'Rolü sil'],
  'Are you sure you want to remove “{0}”?': [
    'آیا از حذف «{0}» مطمئن هستید؟',
    '“{0}” öğesini kaldırmak istediğinizden emin misiniz?',
  ],
  'People who have it get the role {0}.': [
    'افرادی که این نقش را دارند نقش {0} را می‌گیرند.',
    'Bu role sahip kişiler {0} rolünü alır.',
  ],
  'Role deleted': ['نقش حذف شد', 'Rol silindi'],
  'Role not deleted': ['نقش حذف نشد', 'Rol silinmedi'],
})
