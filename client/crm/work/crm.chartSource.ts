import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import type { ChartSource } from '#client/ui/sections/ChartSource.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import { chartGroups, chartMeasures } from '#common/crm/work/chartGroups.ts'

export default {
  source: 'crm',
  name: ['CRM', 'مدیریت مشتریان', 'CRM'],
  measures: {
    deals: { name: ['Deals', 'فرصت‌های فروش', 'Fırsatlar'], groups: chartMeasures.deals! },
    tickets: { name: ['Tickets', 'درخواست‌های پشتیبانی', 'Destek talepleri'], groups: chartMeasures.tickets! },
    leads: { name: ['Leads', 'سرنخ‌ها', 'Adaylar'], groups: chartMeasures.leads! },
    quotes: { name: ['Quotations', 'پیش‌فاکتورها', 'Teklifler'], groups: chartMeasures.quotes! },
  },
  groups: Object.fromEntries(Object.entries(chartGroups).map(([group, { title }]) => [group, title])),
  kinds: ['CrmRecord', 'CrmPipeline'],
  nameOf: recordStatusLabel,
  // All that is counted, so that the list does not keep what it was filtered by before.
  addressOf: (group, key, section) => {
    const shown = { section, all: '1', counted: section === 'deals' || undefined }
    return createPageUrl('CRM', { ...shown, ...(key && { [chartGroups[group]!.field]: key }) })
  },
} satisfies ChartSource
