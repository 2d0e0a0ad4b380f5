import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/reports/copy.ts'
import { sayWords } from '#common/core/text/words.ts'
import { exportSourceNames } from '#common/crm/exports/records.ts'
import type { ReportFrequency, ReportSource } from '#common/crm/reports/records.ts'

/** What people call a report, and how often it comes. */
export function useReportWords() {
  const t = useText()
  const { language } = useLanguage()
  const sourceName = (source: ReportSource) => sayWords(exportSourceNames[source], language)
  const frequencies: Record<ReportFrequency, string> = {
    ONCE: t('Once, now'),
    DAILY: t('Each day'),
    WEEKLY: t('Each Monday'),
    MONTHLY: t('On the first of each month'),
  }
  return {
    sourceName,
    nameOf: ({ source, name }: { source: ReportSource; name?: string | null }) => name || sourceName(source),
    frequencies,
  }
}
