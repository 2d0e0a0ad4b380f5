export interface Labels {
  label: string
  labelFa: string
  labelTr: string
}
export interface PermissionGroup extends Labels {
  items: readonly (Labels & { key: string })[]
}

const labels = (label: string, labelFa: string, labelTr: string): Labels => ({ label, labelFa, labelTr })

const group = (title: Labels, items: Record<string, Labels>): PermissionGroup => ({
  ...title,
  items: Object.entries(items).map(([key, item]) => ({ key, ...item })),
})

/**
 * All permissions that a role or a person can be given, under the keys that the server checks. `intern.restricted` takes
 * more than it gives: it leaves interns with what is shared with them.
 */
export const PERMISSION_CATALOGUE: readonly PermissionGroup[] = [
  group(labels('Workspace', 'ورکاسپیس', 'Çalışma alanı'), {
    'workspace.settings.manage': labels(
      'Manage workspace settings',
      'مدیریت تنظیمات ورکاسپیس',
      'Çalışma alanı ayarlarını yönet',
    ),
    'roles.manage': labels('Manage permissions', 'مدیریت مجوزها', 'İzinleri yönet'),
    custom_roles: labels('Create custom roles', 'ساخت نقش‌های سفارشی', 'Özel roller oluştur'),
    view_audit_logs: labels('View audit logs', 'مشاهدهٔ گزارش‌های ممیزی', 'Denetim kayıtlarını görüntüle'),
    workspace_integrations: labels('Set up integrations', 'راه‌اندازی یکپارچه‌سازی‌ها', 'Entegrasyonları kur'),
    personal_api_tokens: labels('Use personal API tokens', 'استفاده از توکن شخصی API', 'Kişisel API anahtarı kullan'),
    'data.export': labels('Export data', 'خروجی گرفتن از داده‌ها', 'Verileri dışa aktar'),
    exporting: labels('Export the workspace', 'خروجی گرفتن از ورکاسپیس', 'Çalışma alanını dışa aktar'),
    importing: labels('Import data', 'درون‌ریزی داده‌ها', 'Verileri içe aktar'),
  }),
  group(labels('People and sharing', 'افراد و اشتراک‌گذاری', 'Kişiler ve paylaşım'), {
    'members.manage': labels('Manage people', 'مدیریت افراد', 'Kişileri yönet'),
    'members.invite': labels('Invite members', 'دعوت اعضا', 'Üye davet et'),
    invite_limited_members: labels('Invite limited members', 'دعوت اعضای محدود', 'Sınırlı üye davet et'),
    invite_guests: labels('Invite guests', 'دعوت مهمان‌ها', 'Misafir davet et'),
    'teams.manage': labels('Manage teams', 'مدیریت تیم‌ها', 'Ekipleri yönet'),
    'sharing.manage': labels('Manage sharing', 'مدیریت اشتراک‌گذاری', 'Paylaşımı yönet'),
  }),
  group(labels('Spaces and lists', 'فضاها و لیست‌ها', 'Alanlar ve listeler'), {
    'spaces.manage': labels('Create and change spaces', 'ساخت و تغییر فضاها', 'Alan oluştur ve değiştir'),
    'spaces.delete': labels('Delete spaces', 'حذف فضاها', 'Alanları sil'),
    'lists.manage': labels('Create and change lists', 'ساخت و تغییر لیست‌ها', 'Liste oluştur ve değiştir'),
    'lists.delete': labels('Delete lists', 'حذف لیست‌ها', 'Listeleri sil'),
    create_views: labels('Create views', 'ساخت نماها', 'Görünüm oluştur'),
  }),
  group(labels('Tasks', 'تسک‌ها', 'Görevler'), {
    'tasks.view': labels('View tasks', 'مشاهدهٔ تسک‌ها', 'Görevleri görüntüle'),
    'tasks.view_all': labels('View all tasks', 'مشاهدهٔ همهٔ تسک‌ها', 'Tüm görevleri görüntüle'),
    'tasks.create': labels('Create tasks', 'ساخت تسک', 'Görev oluştur'),
    'tasks.edit': labels('Edit tasks', 'ویرایش تسک‌ها', 'Görevleri düzenle'),
    'tasks.delete': labels('Delete tasks', 'حذف تسک‌ها', 'Görevleri sil'),
    'comments.create': labels('Write comments', 'نوشتن نظر', 'Yorum yaz'),
  }),
  group(labels('Fields, statuses and tags', 'فیلدها، وضعیت‌ها و برچسب‌ها', 'Alanlar, durumlar ve etiketler'), {
    'fields.manage': labels('Manage custom fields', 'مدیریت فیلدهای سفارشی', 'Ek alanları yönet'),
    'fields.delete': labels('Delete custom fields', 'حذف فیلدهای سفارشی', 'Ek alanları sil'),
    pinned_custom_fields: labels('Pin custom fields', 'سنجاق کردن فیلدهای سفارشی', 'Ek alanları sabitle'),
    'statuses.manage': labels('Manage statuses', 'مدیریت وضعیت‌ها', 'Durumları yönet'),
    'tags.manage': labels('Manage tags', 'مدیریت برچسب‌ها', 'Etiketleri yönet'),
  }),
  group(labels('Apps', 'برنامه‌ها', 'Uygulamalar'), {
    'docs.manage': labels('Manage documents', 'مدیریت اسناد', 'Belgeleri yönet'),
    'forms.manage': labels('Manage forms', 'مدیریت فرم‌ها', 'Formları yönet'),
    'meet.manage': labels('Manage meetings', 'مدیریت جلسه‌ها', 'Toplantıları yönet'),
    'remote.manage': labels('Use the remote desk', 'استفاده از ریموت', 'Uzaktan erişimi kullan'),
    'automations.manage': labels('Manage automations', 'مدیریت اتوماسیون‌ها', 'Otomasyonları yönet'),
    create_super_agents: labels('Create super agents', 'ساخت ابرعامل‌ها', 'Süper ajan oluştur'),
    'rollcall.settings.manage': labels(
      'Manage attendance settings',
      'مدیریت تنظیمات حضور و غیاب',
      'Katılım ayarlarını yönet',
    ),
    view_team_timesheets: labels("View the team's timesheets", 'مشاهدهٔ کارکرد تیم', 'Ekip çizelgelerini görüntüle'),
    'focus.policy.manage': labels(
      'Manage focus interruption rules',
      'چه کسی می‌تواند تمرکز را بشکند',
      'Odaklanmayı kimler bölebilir',
    ),
    'crm.access': labels('Use the CRM', 'استفاده از مدیریت مشتریان', 'CRM kullan'),
    'crm.revenue': labels(
      'Manage forecasts, targets and commissions',
      'مدیریت پیش‌بینی‌ها، هدف‌ها و پورسانت‌ها',
      'Tahminleri, hedefleri ve komisyonları yönet',
    ),
    'crm.campaigns': labels('Send campaigns', 'ارسال کمپین‌ها', 'Kampanya gönder'),
    'email.send': labels('Send email', 'ارسال ایمیل', 'E-posta gönder'),
    'email.connect': labels('Add email accounts', 'افزودن حساب ایمیل', 'E-posta hesabı ekle'),
    git: labels('Use Git in tasks', 'استفاده از Git در تسک‌ها', 'Görevlerde Git kullan'),
  }),
  group(labels('Interns', 'کارآموزان', 'Stajyerler'), {
    'intern.restricted': labels('Only what is shared', 'فقط موارد اشتراک‌گذاشته‌شده', 'Yalnızca paylaşılanlar'),
    'task.status.update': labels("Change a task's status", 'تغییر وضعیت تسک', 'Görev durumunu değiştir'),
    'task.assignees.update': labels("Change a task's assignees", 'تغییر مسئولان تسک', 'Görev atamalarını değiştir'),
    'task.checklist_items.update': labels('Check off checklists', 'تیک زدن چک‌لیست‌ها', 'Kontrol listesi işaretle'),
    'task.custom_fields.fill': labels('Fill in custom fields', 'پر کردن فیلدهای سفارشی', 'Ek alanları doldur'),
    'task.attachments.create': labels('Attach files', 'پیوست کردن فایل', 'Dosya ekle'),
  }),
]

export const PERMISSION_LABELS: Readonly<Record<string, Labels>> = Object.fromEntries(
  PERMISSION_CATALOGUE.flatMap(({ items }) => items.map(({ key, ...item }) => [key, item])),
)
