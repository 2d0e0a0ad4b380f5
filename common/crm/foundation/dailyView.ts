import type { CrmSectionKey, Title } from '#common/crm/foundation/sections.ts'

export const DAILY_PRESETS = ['SALES', 'SUPPORT', 'MANAGER'] as const
export type DailyPreset = (typeof DAILY_PRESETS)[number]

/** What people in each sort of work open every day, in this order. */
export const dailyViews: Record<DailyPreset, { title: Title; sections: readonly CrmSectionKey[] }> = {
  SALES: {
    title: ['Sales', 'فروش', 'Satış'],
    sections: ['my-work', 'deals', 'leads', 'quotes', 'contacts', 'companies'],
  },
  SUPPORT: {
    title: ['Support', 'پشتیبانی', 'Destek'],
    sections: ['my-work', 'tickets', 'agent-queue', 'knowledge', 'contacts', 'companies'],
  },
  MANAGER: {
    title: ['Manager', 'مدیر', 'Yönetici'],
    sections: ['my-work', 'deals', 'tickets', 'leads', 'quotes', 'contacts', 'companies', 'reports'],
  },
}

export const MOST_FAVORITES = 12
