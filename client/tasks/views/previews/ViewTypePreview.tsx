import { type ReactNode, useMemo } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { SampleTasks } from '#client/tasks/shared/SampleTasks.tsx'
import { MonthCalendar } from '#client/tasks/views/calendar/MonthCalendar.tsx'
import { SavedViewActivityFeed } from '#client/tasks/views/insight/SavedViewActivityFeed.tsx'
import SavedViewWorkload from '#client/tasks/views/insight/SavedViewWorkload.tsx'
import { useText } from '#client/tasks/views/previews/copy.ts'
import { sampleView } from '#client/tasks/views/previews/sampleView.ts'
import { viewPreviewSamples } from '#client/tasks/views/previews/viewPreviewSamples.ts'
import type { viewTypes } from '#client/tasks/views/saved/viewTypes.ts'
import { ChoicePreview } from '#client/ui/preview/ChoicePreview.tsx'
import { NativePreviewFrame } from '#client/ui/preview/NativePreviewFrame.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'

const SavedViewMap = lazyPage(() => import('#client/tasks/views/insight/SavedViewMap.tsx'), 'SavedViewMap')

type Samples = ReturnType<typeof viewPreviewSamples>
const nothing = () => {}

/** Layouts that read what they show by themselves are given it here. */
const given: Partial<Record<ViewType, (samples: Samples) => ReactNode>> = {
  CALENDAR: ({ tasks, today }) => <MonthCalendar tasks={tasks} day={today} onDayChange={nothing} readOnly />,
  WORKLOAD: ({ workload }) => <SavedViewWorkload view={sampleView('WORKLOAD')} snapshot={workload} />,
  ACTIVITY: ({ activities }) => <SavedViewActivityFeed activities={activities} />,
  MAP: () => <SavedViewMap view={sampleView('MAP')} snapshot={[]} />,
}

/** A saved view of this type as it will look, with examples that never leave this page. */
export function ViewTypePreview({ type }: { type: (typeof viewTypes)[number] }) {
  const t = useText()
  const { language } = useLanguage()
  const email = useAuth().user?.email ?? ''
  const samples = useMemo(() => viewPreviewSamples(language, email), [language, email])
  return (
    <ChoicePreview
      previewKey={type.type}
      title={pickLanguageText(language, ...type.title)}
      description={pickLanguageText(language, ...type.description)}
      note={
        type.type === 'MAP'
          ? t('This is the actual empty map state. Tasks appear here once they have a location.')
          : t('Uses the same interface as the saved view. Example content is for preview only and is never created.')
      }
    >
      <NativePreviewFrame label={t('Actual view appearance')}>
        <SampleTasks type={type.type} tasks={samples.tasks} statuses={samples.statuses}>
          {given[type.type]?.(samples)}
        </SampleTasks>
      </NativePreviewFrame>
    </ChoicePreview>
  )
}
