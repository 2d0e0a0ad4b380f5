import { comparisons } from '#common/automations/catalogue/comparisons.ts'
import type { FeatureRules, RuleEvent, RuleFilter } from '#common/automations/catalogue/featureRules.ts'
import { personFilter } from '#common/automations/catalogue/personFilter.ts'

const roleId: RuleFilter = {
  kind: 'role',
  name: ['Role', 'نقش', 'Rol'],
  join: ['with role', 'با نقش', 'rol:'],
  sentence: ['with role {0}', 'با نقش {0}', 'rol: {0}'],
  passes: (wanted, { context }) => context.role_id === wanted,
}
const event = {
  family: 'members',
  facts: ['title', 'description', 'creator', 'workspace', 'member_email', 'role', 'source_type'],
  filters: { memberEmail: personFilter, roleId },
  samples: [
    {
      id: 'member-basic',
      name: ['Workspace member', 'عضو ورکاسپیس', 'Çalışma alanı üyesi'],
      title: ['Member event', 'رویداد عضو', 'Üye olayı'],
      description: [
        'A workspace membership event occurred',
        'رویدادی در عضویت ورکاسپیس رخ داد',
        'Çalışma alanı üyeliğiyle ilgili bir olay gerçekleşti',
      ],
    },
  ],
} satisfies Partial<RuleEvent>

const rules = {
  families: { members: { name: ['Members', 'اعضا', 'Üyeler'], icon: 'people', order: 120 } },
  events: {
    'member.invited': { ...event, name: ['Member invited', 'عضو دعوت شد', 'Üye davet edildi'] },
    'member.joined_workspace': {
      ...event,
      name: ['Member joined the workspace', 'عضو به ورکاسپیس پیوست', 'Üye çalışma alanına katıldı'],
    },
    'member.removed': { ...event, name: ['Member removed', 'عضو حذف شد', 'Üye çıkarıldı'] },
    'member.role_changed': { ...event, name: ['Member role changed', 'نقش عضو تغییر کرد', 'Üyenin rolü değişti'] },
  },
  facts: {
    member_email: {
      name: ['Member', 'عضو', 'Üye'],
      operators: [...comparisons.name, 'is_me'],
      kind: 'person',
      of: 'member_email',
      read: ({ context }) => ({ is: context.member_email ?? context.assignee_email }),
    },
    role: { name: ['Role', 'نقش', 'Rol'], operators: comparisons.id, kind: 'role', of: 'role_id', named: 'Role' },
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    workspaces: typeof rules
  }
}
