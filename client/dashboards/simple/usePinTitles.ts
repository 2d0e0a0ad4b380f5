/*
 * Gathers the titles for pins in the language of the person from three sources: the copy of this
 * folder, the copy of the work charts and the labels of planning. `starterPageWidgets` takes the
 * result as its `titles`.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/simple/copy.ts'
import type { PinTitles } from '#client/dashboards/simple/starterPageWidgets.ts'
import { useText as useChartText } from '#client/dashboards/work/copy.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

/** What the charts and reports are called that come with a new page. */
export function usePinTitles(): PinTitles {
  const t = useText()
  const nameChart = useChartText()
  const { language } = useLanguage()
  const nameView = planningLabelFor(language)
  // The keys of the two inner groups are ids, not words to translate: the starter 'insights' looks
  // its chart up as `sharedCharts['my-status-mix']`, so a key has to change together with its use.
  return {
    sharedCharts: {
      'my-status-mix': nameChart('My statuses'),
      'status-mix': nameChart('Status'),
      'completion-trend': nameChart('Created and completed'),
      'space-completion': nameChart('Done by space'),
      workload: nameChart('Open work by person'),
    },
    sharedPlanning: {
      health: nameView('health'),
      quality: nameView('quality'),
      progress: nameView('progress'),
      accuracy: nameView('accuracy'),
    },
    openWork: t('Open work'),
    overdue: t('Overdue'),
    today: t('Today'),
    unscheduled: t('Unscheduled'),
    deadlines: t('Deadlines'),
    teamCapacity: t('Team capacity'),
  }
}
