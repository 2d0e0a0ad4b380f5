import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { figureText } from '#client/dashboards/saved/figureText.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import { paletteColor } from '#common/dashboards/figures/workRows.ts'
import type { WidgetQuery, WidgetResult } from '#common/dashboards/saved/widgetQuery.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

export interface WidgetGroup {
  id: string
  name: string
  value: number
  /** The same as people read it, with every digit of an amount. */
  text: string
  color: string
}

/** What a widget has counted, as people call it, each group with its colour. */
export function useWidgetGroups({ entity, groupBy }: WidgetQuery, result: WidgetResult | undefined): WidgetGroup[] {
  const t = useText()
  const { language } = useLanguage()
  const { statuses } = useTaskPlaces()
  const priorities = useAllTaskPriorities()
  const { everybody } = useMemberDirectory()
  const describe: Record<string, (value: string) => { name: string; color?: string | null }> = {
    status: value => {
      const status = findStatusOption(statuses, { status: value })
      return { name: localizedStatusLabel(status ?? value, language), color: status?.color }
    },
    priority: value => {
      const { label, color } = describeTaskPriority(value || 'normal', language, priorities)
      return { name: label, color }
    },
    assignee_emails: value => ({
      name: value ? personName(findProfiles(everybody, [value])[0]!) : t('Unassigned'),
    }),
  }
  const field = groupBy?.[0]?.field ?? ''
  const ofRecord = (value: string) => ({ name: recordStatusLabel(value, language), color: undefined })
  return (result?.categories ?? []).map((category, at) => {
    const { name, color } = (entity === 'TASK' ? describe[field] : ofRecord)?.(category) ?? { name: category }
    const id = result!.groupKeys[at] ?? String(at)
    return {
      id,
      name: name || (id ? t('Closed to you') : t('None')),
      value: Number(result!.series[at]),
      text: figureText(result!.series[at]!, language, result!.currency),
      color: color ?? paletteColor(at),
    }
  })
}
