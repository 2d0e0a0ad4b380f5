import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  Share: ['اشتراک‌گذاری', 'Paylaş'],
  'Share “{0}”': ['اشتراک‌گذاری «{0}»', '“{0}” öğesini paylaş'],
  'Shared resource location': ['محل مورد مشترک', 'Paylaşılan öğenin konumu'],
  'Who can open this could not be loaded.': [
    'فهرست کسانی که به این مورد دسترسی دارند بارگذاری نشد.',
    'Bunu kimlerin açabileceği yüklenemedi.',
  ],

  'Everyone in {0}': ['همهٔ اعضای {0}', '{0} içindeki herkes'],
  'the workspace': ['ورکاسپیس', 'çalışma alanı'],
  'All members of the workspace can open this.': [
    'همهٔ اعضای ورکاسپیس می‌توانند این را باز کنند.',
    'Çalışma alanının tüm üyeleri bunu açabilir.',
  ],
  'Only the people listed here can open this.': [
    'فقط افرادی که اینجا آمده‌اند می‌توانند این را باز کنند.',
    'Bunu yalnızca burada listelenen kişiler açabilir.',
  ],
  'The private place around this decides who can open it.': [
    'دسترسی این مورد از پوشه یا فضای خصوصیِ آن می‌آید.',
    'Bunu kimlerin açabileceğini içinde bulunduğu özel yer belirler.',
  ],
  'If you add somebody, only the people listed here keep access.': [
    'اگر کسی را اضافه کنید، فقط افرادی که اینجا آمده‌اند دسترسی خواهند داشت.',
    'Birini eklerseniz yalnızca burada listelenen kişilerin erişimi kalır.',
  ],

  'Add a person': ['افزودن شخص', 'Kişi ekle'],
  'Workspace members': ['اعضای ورکاسپیس', 'Çalışma alanı üyeleri'],
  'Add a team or role': ['افزودن تیم یا نقش', 'Ekip veya rol ekle'],
  Teams: ['تیم‌ها', 'Ekipler'],
  Roles: ['نقش‌ها', 'Roller'],
  'Workspace role': ['نقش ورکاسپیس', 'Çalışma alanı rolü'],
  Team: ['تیم', 'Ekip'],
  'People with access': ['افراد دارای دسترسی', 'Erişimi olanlar'],
  You: ['شما', 'Siz'],
  Owner: ['مالک', 'Sahip'],
  'From Space': ['از فضا', 'Alandan'],
  'From Folder': ['از پوشه', 'Klasörden'],
  'From List': ['از لیست', 'Listeden'],
  'From Task': ['از تسک', 'Görevden'],
  'Works on it': ['درگیر این تسک', 'Üzerinde çalışıyor'],
  '{0} access: {1}': ['دسترسی {0}: {1}', '{0} erişimi: {1}'],
  'Remove access for {0}': ['حذف دسترسی {0}', '{0} için erişimi kaldır'],
  'Your own access cannot be removed.': ['دسترسی خودتان حذف‌شدنی نیست.', 'Kendi erişiminiz kaldırılamaz.'],
  'This removes access to this item.': ['دسترسی این شخص به این مورد حذف می‌شود.', 'Bu öğeye erişim kaldırılır.'],

  'Access added': ['دسترسی اضافه شد', 'Erişim eklendi'],
  'Access added to this List only': ['دسترسی فقط به همین لیست اضافه شد', 'Erişim yalnızca bu listeye eklendi'],
  'Could not add access': ['دسترسی اضافه نشد', 'Erişim eklenemedi'],
  'Access removed': ['دسترسی حذف شد', 'Erişim kaldırıldı'],
  'Could not remove access': ['دسترسی حذف نشد', 'Erişim kaldırılamadı'],
  'Could not update access': ['دسترسی تغییر نکرد', 'Erişim güncellenemedi'],
  'Copy link': ['کپی پیوند', 'Bağlantıyı kopyala'],
  'Link copied': ['پیوند کپی شد', 'Bağlantı kopyalandı'],
  'Could not copy link. Try again.': ['پیوند کپی نشد. دوباره تلاش کنید.', 'Bağlantı kopyalanamadı. Tekrar deneyin.'],
})
