import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { ChartSource } from '#client/ui/sections/ChartSource.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

export default {
  source: 'crm',
  name: ['CRM', 'مدیریت مشتریان', 'CRM'],
  measures: {
    deals: { name: ['Deals', 'فرصت‌های فروش', 'Fırsatlar'], groups: ['stage', 'currency'] },
    tickets: { name: ['Tickets', 'درخواست‌های پشتیبانی', 'Destek talepleri'], groups: ['status', 'priority'] },
    leads: { name: ['Leads', 'سرنخ‌ها', 'Adaylar'], groups: ['status'] },
    quotes: { name: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'], groups: ['status'] },
  },
  groups: {
    stage: ['Stage', 'مرحله', 'Aşama'],
    currency: ['Currency', 'واحد پول', 'Para birimi'],
    status: ['Status', 'وضعیت', 'Durum'],
    priority: ['Priority', 'اولویت', 'Öncelik'],
  },
  kinds: ['CrmRecord', 'CrmPipeline'],
  nameOf: recordStatusLabel,
  addressOf: (group, key, section) =>
    createPageUrl('CRM', { section, ...(key && { [group === 'stage' ? 'stage_id' : group]: key }) }),
} satisfies ChartSource
