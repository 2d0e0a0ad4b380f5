/*
 * Gives a function that turns the key of a report group into the text shown for it. The hooks run
 * on each render whatever the kind is, because React needs them in the same order, and the switch
 * then uses the one source that fits. Lists, spaces and people are looked up in the choices that
 * came with the report.
 */
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/planning/copy.ts'
import { usePeopleOptions } from '#client/planning/reports/usePeopleOptions.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import type { PlanningGroupKind } from '#common/planning/planningQuery.ts'
import type { PlanningReport } from '#common/planning/planningReport.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'

/** What people call the groups of a report. */
export function useGroupName({ choices }: PlanningReport, kind: PlanningGroupKind) {
  const t = useText()
  const { language } = useLanguage()
  const { labelOf } = useTaskTypes()
  const { statuses } = useTaskPlaces()
  const priorities = useAllTaskPriorities()
  const people = usePeopleOptions(choices.people)
  const nameIn = (items: readonly { id: string; name: string }[], key: string) =>
    items.find(({ id }) => id === key)?.name
  return (key: string) => {
    switch (kind) {
      case 'list':
        // An empty key means no list, while a key that is missing from the choices belongs to a
        // list that cannot be named here.
        return key ? (nameIn(choices.lists, key) ?? t('No visible list')) : t('In no list')
      case 'space':
        return nameIn(choices.spaces, key) ?? t('In no space')
      case 'person':
        // Somebody without an option is shown by the key itself, which is compared with the emails
        // of the options.
        return key ? (people.find(({ value }) => value === key)?.name ?? key) : t('Unassigned')
      case 'status':
        return localizedStatusLabel(findStatusOption(statuses, { status: key }) ?? key, language)
      case 'priority':
        return describeTaskPriority(key, language, priorities).label
      case 'type':
        return labelOf(key)
    }
  }
}
