import { defineCopy } from '#client/core/text/defineCopy.ts'

export const { useText } = defineCopy({
  'Access Control': ['کنترل دسترسی', 'Erişim denetimi'],
  'Share this Workspace': ['اشتراک‌گذاری این ورکاسپیس', 'Bu çalışma alanını paylaşın'],
  'Manage {0} access by role, person, and direct permission.': [
    'دسترسی {0} را بر پایهٔ نقش، فرد و مجوز مستقیم مدیریت کنید.',
    '{0} erişimini role, kişiye ve doğrudan izne göre yönetin.',
  ],
  'Role by role': ['بر پایهٔ نقش', 'Role göre'],

  'Invite by name or email': ['دعوت با نام یا ایمیل', 'Ad veya e-postayla davet et'],
  Invite: ['دعوت', 'Davet et'],
  'Sending...': ['در حال ارسال...', 'Gönderiliyor...'],
  'Invitation email sent to {0}': ['ایمیل دعوت به {0} فرستاده شد', 'Davet e-postası {0} adresine gönderildi'],
  'The invitation email is on its way to {0}': [
    'ایمیل دعوت به {0} فرستاده می‌شود',
    'Davet e-postası {0} adresine gönderiliyor',
  ],
  'Invitation could not be sent': ['دعوت‌نامه فرستاده نشد', 'Davet gönderilemedi'],
  '{0} is not an email address.': ['{0} نشانی ایمیل نیست.', '{0} bir e-posta adresi değil.'],
  '{0} is already in this workspace.': ['{0} از قبل در این ورکاسپیس است.', '{0} zaten bu çalışma alanında.'],
  'Private link': ['پیوند خصوصی', 'Özel bağlantı'],
  'Create a secure invite link for this workspace.': [
    'برای این ورکاسپیس یک پیوند دعوت امن بسازید.',
    'Bu çalışma alanı için güvenli bir davet bağlantısı oluşturun.',
  ],
  'Create link': ['ساخت پیوند', 'Bağlantı oluştur'],
  'Creating...': ['در حال ساخت…', 'Oluşturuluyor…'],
  'Link copied. It works for 30 days.': ['پیوند کپی شد و ۳۰ روز کار می‌کند.', 'Bağlantı kopyalandı. 30 gün geçerlidir.'],
  'The link could not be copied': ['پیوند کپی نشد', 'Bağlantı kopyalanamadı'],

  'Workspace access is enabled': ['دسترسی ورکاسپیس فعال است', 'Çalışma alanı erişimi açık'],
  '{0} invited people': ['{0} فرد دعوت‌شده', '{0} davetli kişi'],
  'Search people or roles': ['جستجوی افراد یا نقش‌ها', 'Kişi veya rol ara'],
  'No members match this access search.': ['عضوی با این جستجو پیدا نشد.', 'Bu aramayla eşleşen üye yok.'],

  'Role of {0}': ['نقش {0}', '{0} kişisinin rolü'],
  'Remove access for {0}': ['حذف دسترسی {0}', '{0} için erişimi kaldır'],
  'Give one permission': ['یک مجوز بدهید', 'Bir izin verin'],
  'Permission for {0}': ['مجوز برای {0}', '{0} için izin'],
  Grant: ['اعطا', 'Ver'],
  'No direct grants': ['بدون مجوز مستقیم', 'Doğrudan izin yok'],
  'Revoke direct permission': ['لغو مجوز مستقیم', 'Doğrudan izni kaldır'],
  'Permission granted': ['مجوز داده شد', 'İzin verildi'],
  'Permission revoked': ['مجوز لغو شد', 'İzin kaldırıldı'],
  'Permissions not saved': ['مجوزها ذخیره نشد', 'İzinler kaydedilmedi'],
})
