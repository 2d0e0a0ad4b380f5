import { normalizeEmail } from '#common/access/principals.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

export const SYSTEMS_PROCEDURES_HEAD = 'SYSTEMS_PROCEDURES_HEAD'
export const TEAM_LEAD = 'TEAM_LEAD'
const HR = 'HR'

export const BUSINESS_ROLE_COLORS = ['#10b981', '#3b82f6', '#8b5cf6', '#f59e0b', '#ef4444', '#64748b'] as const

export type BusinessRole = Records['BusinessRoleDefinition'] & {
  name_tr?: string
  description_tr?: string
  /** Came with the workspace. */
  is_system?: boolean
  /** Nobody deletes it, because a part of the product needs it. */
  is_protected?: boolean
  required_by?: string
  /** Of what is stored: one that came with the workspace may have nothing stored yet. */
  record_revision?: string
}

const shared = { is_system: true, is_protected: true } as const

const systemRoles: readonly BusinessRole[] = [
  {
    ...shared,
    role_key: HR,
    scope_type: 'WORKSPACE',
    color: '#f59e0b',
    required_by: 'ATTENDANCE',
    name: 'HR',
    name_fa: 'منابع انسانی',
    name_tr: 'İK',
    description: 'Looks after the people of the company and their records.',
    description_fa: 'به امور افراد شرکت و سوابق آن‌ها رسیدگی می‌کند.',
    description_tr: 'Şirketin çalışanlarıyla ve kayıtlarıyla ilgilenir.',
  },
  {
    ...shared,
    role_key: TEAM_LEAD,
    scope_type: 'TEAM',
    color: '#3b82f6',
    required_by: 'TEAMS',
    name: 'Team Lead',
    name_fa: 'سرپرست تیم',
    name_tr: 'Ekip lideri',
    description: 'Leads a team and speaks for it.',
    description_fa: 'یک تیم را هدایت و نمایندگی می‌کند.',
    description_tr: 'Bir ekibi yönetir ve temsil eder.',
  },
  {
    ...shared,
    role_key: SYSTEMS_PROCEDURES_HEAD,
    scope_type: 'WORKSPACE',
    color: '#8b5cf6',
    required_by: 'ORGANIZATION',
    name: 'Head of Systems and Procedures',
    name_fa: 'مدیر سیستم‌ها و روش‌ها',
    name_tr: 'Sistemler ve Prosedürler yöneticisi',
    description: 'Keeps the organization chart and the numbering series, and sends formal notices.',
    description_fa: 'نمودار سازمان و سری‌های شماره‌گذاری را نگه می‌دارد و اطلاعیه‌های رسمی می‌فرستد.',
    description_tr: 'Organizasyon şemasını ve numara serilerini yönetir, resmî bildirimler gönderir.',
  },
]

/** Those that came with the workspace, as they are called now, and then those that it has made. */
export function businessRolesOf(stored: readonly BusinessRole[]): BusinessRole[] {
  const isOwn = ({ role_key }: { role_key: string }) => !systemRoles.some(role => role.role_key === role_key)
  return [
    ...systemRoles.map(role => {
      const changed = stored.find(({ role_key }) => role_key === role.role_key)
      if (!changed) return role
      // Words that nobody has changed are known in every language.
      const name_tr = changed.name === role.name ? role.name_tr : undefined
      const description_tr = changed.description === role.description ? role.description_tr : undefined
      return { ...changed, name_tr, description_tr, ...shared, required_by: role.required_by }
    }),
    ...stored.filter(isOwn),
  ]
}

export const businessRoleName = ({ name, name_fa, name_tr, role_key }: BusinessRole, language: Language) =>
  pickLanguageText(language, name, name_fa || name, name_tr || name) || role_key

export const businessRoleDescription = (
  { description = '', description_fa, description_tr }: BusinessRole,
  language: Language,
) => pickLanguageText(language, description, description_fa || description, description_tr || description)

/**
 * What is stored of a business role once somebody has typed these words in their language. What is written in Persian leaves the
 * English words as they are, and what nobody has changed stays as it is in every language.
 */
export function businessRoleWords(
  role: BusinessRole | null,
  { name, description }: { name: string; description: string },
  language: Language,
) {
  const [nameField, descriptionField] =
    language === 'fa' ? (['name_fa', 'description_fa'] as const) : (['name', 'description'] as const)
  return {
    name: role?.name ?? name,
    description: role?.description,
    name_fa: role?.name_fa,
    description_fa: role?.description_fa,
    ...((!role || name !== businessRoleName(role, language)) && { [nameField]: name }),
    ...((!role || description !== businessRoleDescription(role, language)) && { [descriptionField]: description }),
  }
}

/** Only the owner appoints these. */
export const isAppointedByOwner = (role_key: string) => role_key === HR || role_key === SYSTEMS_PROCEDURES_HEAD

/** Somebody's post, wherever it is stored. */
export type Appointment = Pick<
  RecordOf<'BusinessRoleAssignment'>,
  'id' | 'role_key' | 'scope_type' | 'scope_id' | 'user_email'
>

interface Posts {
  assignments: readonly Appointment[]
  teams: readonly Pick<RecordOf<'Team'>, 'id' | 'leader_emails'>[]
  /** Who heads Systems and Procedures. */
  head?: string | null
}

/** Who holds which post. Those who have left the workspace hold theirs again when they come back. */
export function appointmentsOf({ assignments, teams, head }: Posts, isMember: (email: string) => boolean) {
  const all: Appointment[] = [
    ...(head
      ? [
          {
            id: 'head',
            role_key: SYSTEMS_PROCEDURES_HEAD,
            scope_type: 'WORKSPACE',
            scope_id: '',
            user_email: head,
          } as const,
        ]
      : []),
    ...teams.flatMap(({ id, leader_emails = [] }) =>
      leader_emails.map(
        email =>
          ({ id: `${id} ${email}`, role_key: TEAM_LEAD, scope_type: 'TEAM', scope_id: id, user_email: email }) as const,
      ),
    ),
    ...assignments,
  ]
  return all.filter(({ user_email }) => isMember(normalizeEmail(user_email)))
}
