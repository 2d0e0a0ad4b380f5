import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { paletteColor } from '#common/dashboards/figures/workRows.ts'
import type { WidgetQuery, WidgetResult } from '#common/dashboards/saved/widgetQuery.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

export interface WidgetGroup {
  id: string
  name: string
  value: number
  color: string
}

/** What a widget has counted, as people call it, each group with its colour. */
export function useWidgetGroups({ groupBy }: WidgetQuery, result: WidgetResult | undefined): WidgetGroup[] {
  const t = useText()
  const { language } = useLanguage()
  const { statuses } = useTaskPlaces()
  const { everybody } = useMemberDirectory()
  const describe: Record<string, (value: string) => { name: string; color?: string | null }> = {
    status: value => {
      const status = findStatusOption(statuses, { status: value })
      return { name: localizedStatusLabel(status ?? value, language), color: status?.color }
    },
    priority: value => {
      const { label, color } = describeTaskPriority(value || 'normal', language)
      return { name: label, color }
    },
    assignee_emails: value => ({
      name: value ? personName(findProfiles(everybody, [value])[0]!) : t('Unassigned'),
    }),
  }
  return (result?.categories ?? []).map((category, at) => {
    const { name, color } = describe[groupBy?.[0]?.field ?? '']?.(category) ?? { name: category }
    const id = result!.groupKeys[at] ?? String(at)
    return {
      id,
      name: name || (id ? t('Closed to you') : t('None')),
      value: Number(result!.series[at]),
      color: color ?? paletteColor(at),
    }
  })
}
