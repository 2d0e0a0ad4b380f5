import { appIdForPage } from '#common/access/apps.ts'
import { canOpenTaskAutomation, canReviewTaskConflicts, type ReadAccess } from '#common/access/workspaceAccess.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** What the signed-in person may do, as the provider hands it to the screens. */
export type PageAccess = ReadAccess & { simpleViewAvailable?: boolean }

const reasons = {
  loading: [
    'Workspace access is still loading.',
    'دسترسی ورکاسپیس هنوز در حال بارگذاری است.',
    'Çalışma alanı erişimi hâlâ yükleniyor.',
  ],
  staff: ['Ririda staff access required.', 'دسترسی کارکنان ریریدا لازم است.', 'Ririda personel erişimi gerekir.'],
  operations: [
    'Platform operations do not include workspace content access.',
    'عملیات پلتفرم شامل دسترسی به محتوای ورکاسپیس نیست.',
    'Platform işlemleri çalışma alanı içeriğine erişimi kapsamaz.',
  ],
  platform: [
    'Only the Ririda platform admin account can access platform operations.',
    'فقط حساب مدیر پلتفرم ریریدا به عملیات پلتفرم دسترسی دارد.',
    'Platform işlemlerine yalnızca Ririda platform yöneticisi hesabı erişebilir.',
  ],
  forms: [
    'Forms are unavailable in this workspace.',
    'فرم‌ها در این ورکاسپیس در دسترس نیستند.',
    'Formlar bu çalışma alanında kullanılamıyor.',
  ],
  teams: [
    'Only members with team-management access can manage teams.',
    'فقط اعضایی که دسترسی مدیریت تیم دارند می‌توانند تیم‌ها را مدیریت کنند.',
    'Ekipleri yalnızca ekip yönetimi erişimi olan üyeler yönetebilir.',
  ],
  ownerOnly: [
    'Only the workspace owner can open this settings section.',
    'فقط مالک ورکاسپیس می‌تواند این بخش از تنظیمات را باز کند.',
    'Bu ayar bölümünü yalnızca çalışma alanı sahibi açabilir.',
  ],
  office: [
    'Office Automation is unavailable in this workspace.',
    'اتوماسیون اداری در این ورکاسپیس در دسترس نیست.',
    'Ofis Otomasyonu bu çalışma alanında kullanılamıyor.',
  ],
  automations: [
    'Only workspace admins and owners can open Task Automation.',
    'فقط مدیران و مالکان ورکاسپیس می‌توانند اتوماسیون تسک را باز کنند.',
    'Görev Otomasyonunu yalnızca çalışma alanı yöneticileri ve sahipleri açabilir.',
  ],
  settings: [
    'Only workspace admins and owners can manage workspace settings.',
    'فقط مدیران و مالکان ورکاسپیس می‌توانند تنظیمات آن را مدیریت کنند.',
    'Çalışma alanı ayarlarını yalnızca yöneticiler ve sahipler yönetebilir.',
  ],
  emailHosting: [
    'Active internal workspace membership is required for email hosting and original request recovery.',
    'برای میزبانی ایمیل و بازیابی درخواست اصلی، عضویت داخلی و فعال در ورکاسپیس لازم است.',
    'E-posta barındırma ve özgün istek kurtarma için etkin, dahili çalışma alanı üyeliği gerekir.',
  ],
  email: [
    'Active internal workspace membership is required for email and original request recovery.',
    'برای ایمیل و بازیابی درخواست اصلی، عضویت داخلی و فعال در ورکاسپیس لازم است.',
    'E-posta ve özgün istek kurtarma için etkin, dahili çalışma alanı üyeliği gerekir.',
  ],
  conflicts: [
    'Task edit access is required to review task changes.',
    'برای بررسی تغییرهای تسک، دسترسی ویرایش تسک لازم است.',
    'Görev değişikliklerini incelemek için görev düzenleme erişimi gerekir.',
  ],
  members: [
    'Only workspace admins and owners can manage people.',
    'فقط مدیران و مالکان ورکاسپیس می‌توانند افراد را مدیریت کنند.',
    'Kişileri yalnızca çalışma alanı yöneticileri ve sahipleri yönetebilir.',
  ],
  roles: [
    'Only members with role-management access can manage roles and permissions.',
    'فقط اعضایی که دسترسی مدیریت نقش دارند می‌توانند نقش‌ها و مجوزها را مدیریت کنند.',
    'Rolleri ve izinleri yalnızca rol yönetimi erişimi olan üyeler yönetebilir.',
  ],
  crm: [
    'Ask your workspace owner for CRM access.',
    'برای دسترسی به مدیریت مشتریان از مالک ورکاسپیس درخواست کنید.',
    'CRM erişimi için çalışma alanı sahibinize başvurun.',
  ],
  none: ['', '', ''],
} as const

type Reason = keyof typeof reasons
type Mode = 'loading' | 'error' | 'role' | 'allowed' | 'remote-support'

/** Whether a page may open, and what to say if not. */
export interface PageAnswer {
  allowed: boolean
  reason: string
  mode: Mode
  /** The app to which the page belongs. */
  appSection: string
}

/** Pages that people keep in every workspace, and even before their access is known. */
const alwaysOpen = [
  'Chat',
  'Replies',
  'Inbox',
  'Profile',
  'Settings',
  'Documents',
  'FormPublicResponder',
  'FormSubmission',
]
const formPages = ['Forms', 'FormsInbox', 'FormBuilder', 'FormResponder', 'FormResponseViewer']

const sectionOf = (query: string) => new URLSearchParams(query).get('section') || 'settings'

export const isEmailHostingSection = (query = '') => sectionOf(query) === 'emailHosting'

export function pageAccessGuard(
  page: string,
  access: PageAccess | null | undefined,
  query = '',
  language: Language = 'en',
): PageAnswer {
  const appSection = appIdForPage(page)
  function answer(allowed: boolean, why: Reason = 'none', mode: Mode = allowed ? 'allowed' : 'role') {
    const [english, persian, turkish] = reasons[why]
    return { allowed, reason: allowed ? '' : pickLanguageText(language, english, persian, turkish), mode, appSection }
  }

  if (!access) return answer(false, 'loading', 'loading')
  if (page === 'SimpleDashboard') return answer(access.simpleViewAvailable === true, 'none', 'role')
  const supportRequest = new URLSearchParams(query).get('support_request') ?? ''
  if (page === 'RemoteDesk' && /^[\da-f-]{36}$/i.test(supportRequest)) return answer(true, 'none', 'remote-support')
  if (page === 'Support') return answer(true)
  const isOperator = access.isPlatformAdmin || access.isRiridaStaff
  if (page === 'RiridaStaff') return answer(isOperator, 'staff', 'role')
  if (access.isPlatformAdmin && !['PlatformAdmin', 'BugReports', 'Profile', 'Settings'].includes(page))
    return answer(false, 'operations')
  if (alwaysOpen.includes(page)) return answer(true)
  if (page === 'PlatformAdmin' || page === 'BugReports') return answer(isOperator, 'platform')
  if (access.loading) return answer(false, 'loading', 'loading')
  if (access.error) return answer(false, 'none', 'error')

  if (formPages.includes(page) && !access.canAccessApp('forms')) return answer(false, 'forms')
  if (page === 'Teams' && !access.hasTeamAdministrationAuthority) return answer(false, 'teams')
  const section = sectionOf(query)
  const isSettings = page === 'WorkspaceSettings'
  if (officeAutomationRedirectUrl(page, query)) {
    const isSectionClosed = isSettings && !canOpenSettingsSection(access, section)
    const result = isSectionClosed ? answer(false, 'ownerOnly') : answer(access.canAccessApp('office'), 'office')
    return { ...result, appSection: 'office' }
  }
  if (page === 'Automations' && !canOpenTaskAutomation(access)) return answer(false, 'automations')
  if (isSettings) {
    const isHosting = section === 'emailHosting' && access.canOpenOwnerSettings
    const reason = (!access.canOpenWorkspaceSettings && 'settings') || (isHosting && 'emailHosting') || 'ownerOnly'
    return answer(canOpenSettingsSection(access, section), reason)
  }
  if (appSection === 'email') return answer(access.canAccessApp('email'), 'email')
  if (page === 'ImportConflicts' && !canReviewTaskConflicts(access)) return answer(false, 'conflicts')
  if (page === 'Members' && !access.canManageMembers) return answer(false, 'members')
  if (page === 'Roles' && !access.canManageRoles) return answer(false, 'roles')
  return answer(access.canAccessApp(appSection), appSection === 'crm' ? 'crm' : 'none')
}

/** Whether a person may open a section of the workspace's settings. */
export function canOpenSettingsSection(access: PageAccess, section = 'settings') {
  if (access.loading) return false
  if (section === 'trash') return access.isAdminLike || access.canRecoverPersonalItems
  if (!access.canOpenWorkspaceSettings || ['appCenter', 'apps', 'platformAdmin'].includes(section)) return false
  if (section === 'emailHosting' && !access.canOpenEmailHosting) return false
  return access.canOpenOwnerSettings || ['settings', 'taskTypes'].includes(section)
}

/** Where a page stands that has moved into Office Automation, or an empty text for all others. */
export function officeAutomationRedirectUrl(page: string, query = '') {
  const values = new URLSearchParams(query)
  const section = values.get('section') ?? ''
  if (page === 'Teams') values.set('tab', 'teams')
  else if (page === 'Attendance' && section === 'settings') values.set('tab', 'hr')
  else if (page === 'WorkspaceSettings' && ['organization', 'roles', 'teams'].includes(section)) {
    values.delete('section')
    if (section !== 'organization') values.set('tab', section)
  } else if (page !== 'Organization' && !(page === 'Automations' && values.get('tab') === 'process')) return ''
  return `/OfficeAutomation?${values}`
}
