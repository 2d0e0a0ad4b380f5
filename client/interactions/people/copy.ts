import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Your people': ['افراد شما', 'Sizin kişileriniz'],
  'People of {0}': ['افراد {0}', '{0} kişileri'],
  'Save people': ['ذخیرهٔ افراد', 'Kişileri kaydet'],
  'Participants updated': ['شرکت‌کنندگان به‌روز شدند', 'Katılımcılar güncellendi'],
  'Participants were not updated': ['شرکت‌کنندگان به‌روز نشدند', 'Katılımcılar güncellenmedi'],
  'Discard changes': ['چشم‌پوشی از تغییرها', 'Değişikliklerden vazgeç'],
  'The terms keep to each side who takes part for it.': [
    'طبق شرایط، هر طرف شرکت‌کنندگان خود را نام نمی‌برد.',
    'Koşullara göre taraflar katılımcılarını birbirine açıklamaz.',
  ],
  'Nobody of {0} takes part yet.': ['هنوز کسی از {0} شرکت ندارد.', '{0} tarafından henüz kimse katılmıyor.'],

  'Preparing the workspace member list…': [
    'در حال آماده‌سازی فهرست اعضای ورکاسپیس…',
    'Çalışma alanı üye listesi hazırlanıyor…',
  ],
  'Workspace members could not be loaded. Retry before changing participants.': [
    'اعضای ورکاسپیس بارگذاری نشدند. پیش از تغییر شرکت‌کنندگان دوباره تلاش کنید.',
    'Çalışma alanı üyeleri yüklenemedi. Katılımcıları değiştirmeden önce yeniden deneyin.',
  ],
  'Every active person joins while security roles such as Intern remain enforced. Future members are added automatically and removed members lose access automatically.':
    [
      'همهٔ افراد فعال می‌پیوندند و نقش‌های امنیتی مانند کارآموز پابرجا می‌مانند. اعضای آینده خودکار افزوده می‌شوند و اعضای حذف‌شده خودکار دسترسی را از دست می‌دهند.',
      'Etkin olan herkes katılır; Stajyer gibi güvenlik rolleri geçerli kalır. Gelecekteki üyeler otomatik eklenir, çıkarılan üyeler erişimi otomatik olarak kaybeder.',
    ],
  'Choose interaction admins, task routers, and members. These roles do not make anyone a member of the other workspace.':
    [
      'مدیران تعامل، مسیردهنده‌های تسک و اعضا را انتخاب کنید. این نقش‌ها کسی را عضو ورکاسپیس دیگر نمی‌کنند.',
      'Etkileşim yöneticilerini, görev yönlendiricilerini ve üyeleri seçin. Bu roller kimseyi diğer çalışma alanının üyesi yapmaz.',
    ],
  '{0} selected': ['{0} انتخاب‌شده', '{0} seçildi'],
  'Roles stay enforced': ['نقش‌ها پابرجا می‌مانند', 'Roller geçerli kalır'],
  'Interns participate in the connection and shared Space, but not Interaction messaging.': [
    'کارآموزان در اتصال و فضای مشترک شرکت می‌کنند، اما نه در پیام‌های تعامل.',
    'Stajyerler bağlantıya ve paylaşılan alana katılır, etkileşim mesajlaşmasına katılmaz.',
  ],
  'Live, automatic team': ['تیم زنده و خودکار', 'Canlı, otomatik ekip'],
  'Add this generated team to regular spaces and chats whenever needed.': [
    'هر زمان لازم بود، این تیم ساخته‌شده را به فضاها و گفتگوهای معمولی اضافه کنید.',
    'Gerektiğinde bu otomatik ekibi normal alanlara ve sohbetlere ekleyin.',
  ],
  'View one member': ['نمایش یک عضو', 'Bir üyeyi göster'],
  'View {0} members': ['نمایش {0} عضو', '{0} üyeyi göster'],
  'Hide members': ['پنهان کردن اعضا', 'Üyeleri gizle'],
  'Select all workspace members ({0})': ['انتخاب همهٔ اعضای ورکاسپیس ({0})', 'Tüm çalışma alanı üyelerini seç ({0})'],
  'Check the people you want. Selected people move to the top, where you can set their interaction roles. The other workspace’s admin adds their people.':
    [
      'افراد مورد نظر را علامت بزنید. افراد انتخاب‌شده به بالا می‌آیند تا نقش تعاملشان را تعیین کنید. مدیر ورکاسپیس دیگر افراد خودش را اضافه می‌کند.',
      'İstediğiniz kişileri işaretleyin. Seçilenler üste taşınır ve etkileşim rollerini orada belirlersiniz. Diğer çalışma alanının yöneticisi kendi kişilerini ekler.',
    ],
  'Search workspace members': ['جستجوی اعضای ورکاسپیس', 'Çalışma alanı üyelerini ara'],
  'Select {0}': ['انتخاب {0}', '{0} kişisini seç'],
  'Role for {0}': ['نقش {0}', '{0} için rol'],
  Admin: ['مدیر', 'Yönetici'],
  Router: ['مسیردهنده', 'Yönlendirici'],
  Member: ['عضو', 'Üye'],
  Intern: ['کارآموز', 'Stajyer'],
  Guest: ['مهمان', 'Misafir'],
  '{0} (you)': ['{0} (شما)', '{0} (siz)'],

  'Customize access for {0}': ['سفارشی‌سازی دسترسی {0}', '{0} için erişimi özelleştir'],
  'Access for {0}': ['دسترسی {0}', '{0} için erişim'],
  '{0} enabled': ['{0} فعال', '{0} etkin'],
  '1 override': ['۱ استثنا', '1 geçersiz kılma'],
  '{0} overrides': ['{0} استثنا', '{0} geçersiz kılma'],
  '{0} for {1}': ['{0} برای {1}', '{1} için {0}'],
  'Mentions are disabled by the shared agreement': [
    'نام بردن در توافق مشترک غیرفعال است',
    'Bahsetmeler ortak anlaşmayla kapatılmış',
  ],
  'Task assignment is disabled by the shared agreement': [
    'واگذاری تسک در توافق مشترک غیرفعال است',
    'Görev atama ortak anlaşmayla kapatılmış',
  ],
  'Communication is disabled by the shared agreement': [
    'ارتباط در توافق مشترک غیرفعال است',
    'İletişim ortak anlaşmayla kapatılmış',
  ],
  'Explicit override': ['استثنای صریح', 'Açıkça belirlendi'],
  '{0} role default': ['پیش‌فرض نقش {0}', '{0} rolünün varsayılanı'],

  'Write in the shared channel': ['نوشتن در کانال مشترک', 'Ortak kanalda yazma'],
  'Direct messages': ['پیام‌های مستقیم', 'Doğrudan mesajlar'],
  'Mention people': ['نام بردن از افراد', 'Kişilerden bahsetme'],
  'Assign tasks': ['واگذاری تسک‌ها', 'Görev atama'],
  'Hand over tasks': ['سپردن تسک‌ها', 'Görev devretme'],
  'Route tasks': ['مسیردهی تسک‌ها', 'Görev yönlendirme'],
  'Create private linked tasks': ['ساخت تسک‌های پیوندی خصوصی', 'Özel bağlantılı görev oluşturma'],
  'Manage folders and lists': ['مدیریت پوشه‌ها و لیست‌ها', 'Klasör ve listeleri yönetme'],

  Idle: ['بی‌کار', 'Boşta'],
  Offline: ['آفلاین', 'Çevrimdışı'],
  workspace: ['ورکاسپیس', 'çalışma alanı'],
})
