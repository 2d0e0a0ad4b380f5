import { type Language, pickLanguageText } from '#common/core/text/language.ts'

interface RoleTemplate {
  id: string
  name: string
  nameFa: string
  nameTr: string
  color: string
  description: string
  descriptionFa: string
  descriptionTr: string
  permissions: readonly string[]
}

/** What the role editor offers to begin with. */
export const ROLE_TEMPLATES: readonly Readonly<RoleTemplate>[] = [
  {
    id: 'admin',
    name: 'Admin',
    nameFa: 'مدیر',
    nameTr: 'Admin',
    color: '#ff7a59',
    description: 'Full workspace access, except Ririda platform-only controls.',
    descriptionFa: 'دسترسی کامل به ورکاسپیس، جز کنترل‌های ویژهٔ پلتفرم ریریدا.',
    descriptionTr: 'Yalnızca Ririda platformuna ait denetimler dışında tam çalışma alanı erişimi.',
    permissions: ['*'],
  },
  {
    id: 'user',
    name: 'User',
    nameFa: 'کاربر',
    nameTr: 'User',
    color: '#22c55e',
    description: 'Can do everyday work without changing company structure.',
    descriptionFa: 'کارهای روزانه را بدون تغییر در ساختار شرکت انجام می‌دهد.',
    descriptionTr: 'Şirket yapısını değiştirmeden günlük işleri yapabilir.',
    permissions: [
      'tasks.view',
      'tasks.create',
      'tasks.edit',
      'tags.manage',
      'statuses.manage',
      'create_views',
      'docs.manage',
      'meet.manage',
      'remote.manage',
      'email.connect',
      'email.send',
    ],
  },
  {
    id: 'intern',
    name: 'Intern',
    nameFa: 'کارآموز',
    nameTr: 'Intern',
    color: '#f59e0b',
    description:
      'Only sees explicitly shared locations and tasks they participate in, with narrowly limited task updates.',
    descriptionFa:
      'فقط مکان‌هایی را که صریحاً با او به اشتراک گذاشته شده و تسک‌هایی را که در آن‌ها نقش دارد می‌بیند و فقط تغییرهای محدودی در تسک‌ها می‌دهد.',
    descriptionTr:
      'Yalnızca açıkça paylaşılan konumları ve katıldığı görevleri görür; görevlerde çok sınırlı değişiklik yapabilir.',
    permissions: [
      'intern.restricted',
      'tasks.view',
      'comments.create',
      'task.status.update',
      'task.assignees.update',
      'task.checklist_items.update',
      'task.custom_fields.fill',
      'task.attachments.create',
    ],
  },
  {
    id: 'guest',
    name: 'Guest',
    nameFa: 'مهمان',
    nameTr: 'Guest',
    color: '#94a3b8',
    description: 'Limited access for external people and light collaboration.',
    descriptionFa: 'دسترسی محدود برای افراد بیرونی و همکاری سبک.',
    descriptionTr: 'Dışarıdan kişiler ve hafif iş birliği için sınırlı erişim.',
    permissions: ['tasks.view'],
  },
  {
    id: 'custom',
    name: 'Custom',
    nameFa: 'سفارشی',
    nameTr: 'Custom',
    color: '#a855f7',
    description: 'Manual permission switches for a special access level.',
    descriptionFa: 'انتخاب دستی مجوزها برای یک سطح دسترسی ویژه.',
    descriptionTr: 'Özel bir erişim düzeyi için elle seçilen izinler.',
    permissions: [],
  },
].map(template => Object.freeze(template))

/** The template that an existing role comes closest to. A role called "Intern" counts as made by hand. */
export function roleTemplateIdForName(name: string | null | undefined) {
  const wanted = (name ?? '').trim().toLowerCase()
  const has = (...words: string[]) => words.some(word => wanted.includes(word))
  if (has('owner', 'admin')) return 'admin'
  if (has('lead')) return 'custom'
  if (has('guest')) return 'guest'
  return has('member', 'user') ? 'user' : 'custom'
}

/** What a role may do, in a sentence. */
export function describeRole({ preset }: { preset?: string | null }, language: Language) {
  const template = ROLE_TEMPLATES.find(({ id }) => id === preset) ?? ROLE_TEMPLATES.find(({ id }) => id === 'custom')!
  return pickLanguageText(language, template.description, template.descriptionFa, template.descriptionTr)
}
