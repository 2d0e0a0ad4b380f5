import type { OperatorRole } from '#common/access/operators.ts'
import type {
  SupportActivity,
  SupportGrantState,
  SupportPriority,
  SupportScope,
  SupportStatus,
} from '#common/support/codes.ts'

type Labels = readonly [english: string, persian: string, turkish: string]

/** What people read for the codes of the help desk. */
export const supportCodeLabels: Readonly<
  Record<SupportStatus | SupportPriority | SupportActivity | SupportScope | SupportGrantState, Labels>
> = {
  OPEN: ['Open', 'باز', 'Açık'],
  IN_PROGRESS: ['In progress', 'در حال بررسی', 'İnceleniyor'],
  WAITING_CUSTOMER: ['Waiting for customer', 'منتظر پاسخ مشتری', 'Müşteri bekleniyor'],
  WAITING_INTERNAL: ['Waiting internally', 'در انتظار بررسی داخلی', 'İçeride bekliyor'],
  RESOLVED: ['Resolved', 'حل‌شده', 'Çözüldü'],
  CLOSED: ['Closed', 'بسته', 'Kapandı'],

  LOW: ['Low', 'کم', 'Düşük'],
  NORMAL: ['Normal', 'عادی', 'Normal'],
  HIGH: ['High', 'زیاد', 'Yüksek'],
  URGENT: ['Urgent', 'فوری', 'Acil'],

  PRIORITY_CHANGED: ['Priority changed', 'اولویت تغییر کرد', 'Öncelik değişti'],
  SECURITY_SESSIONS_REVOKED: [
    'Support signed the requester out of active sessions',
    'پشتیبانی نشست‌های فعال درخواست‌کننده را پایان داد',
    'Destek, talep sahibinin açık oturumlarını kapattı',
  ],
  ACCESS_REQUESTED: [
    'Workspace support access requested',
    'درخواست دسترسی پشتیبانی به ورکاسپیس ثبت شد',
    'Çalışma alanı için destek erişimi istendi',
  ],
  ACCESS_APPROVED: ['Support access approved', 'دسترسی پشتیبانی تأیید شد', 'Destek erişimi onaylandı'],
  ACCESS_REJECTED: ['Support access rejected', 'دسترسی پشتیبانی رد شد', 'Destek erişimi reddedildi'],
  ACCESS_ENDED: ['Support access ended', 'دسترسی پشتیبانی پایان یافت', 'Destek erişimi sona erdi'],
  CHANGE_SAVED: [
    'An approved support change was saved',
    'تغییر مجاز پشتیبانی ذخیره شد',
    'Destek ekibinin onaylanan değişikliği kaydedildi',
  ],
  CHANGE_REVIEW: [
    'A support change requires customer review',
    'تغییر پشتیبانی به بررسی مشتری نیاز دارد',
    'Destek ekibinin bir değişikliği müşterinin kararını bekliyor',
  ],

  PENDING: ['Pending approval', 'در انتظار تأیید', 'Onay bekliyor'],
  APPROVED: ['Approved', 'تأییدشده', 'Onaylandı'],
  REJECTED: ['Rejected', 'ردشده', 'Reddedildi'],
  REVOKED: ['Ended', 'پایان‌یافته', 'Sona erdi'],

  'tasks.read': ['View shared tasks', 'مشاهده کارهای مشترک', 'Paylaşılan görevleri görüntüle'],
  'tasks.write': ['Edit shared tasks', 'ویرایش کارهای مشترک', 'Paylaşılan görevleri düzenle'],
  'workspace.settings.read': ['View workspace profile', 'مشاهده مشخصات ورکاسپیس', 'Çalışma alanı profilini görüntüle'],
  'workspace.settings.write': ['Edit workspace name', 'ویرایش نام ورکاسپیس', 'Çalışma alanı adını düzenle'],
}

export const operatorRoleLabels: Readonly<Record<OperatorRole, Labels>> = {
  owner: ['Owner', 'مالک پلتفرم', 'Sahip'],
  operator: ['Administrator', 'مدیر پلتفرم', 'Yönetici'],
  support: ['Support', 'پشتیبانی', 'Destek'],
  sales: ['Sales', 'فروش', 'Satış'],
  billing: ['Billing', 'مالی', 'Faturalandırma'],
  security: ['Security', 'امنیت', 'Güvenlik'],
}
