import { useText } from '#client/automations/overview/copy.ts'
import { useAutomations } from '#client/automations/overview/useAutomations.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetFigure } from '#client/ui/widgets/WidgetFigure.tsx'

/** How many runs come next, and how many need somebody. */
export default function AutomationsWidget() {
  const t = useText()
  const { answer, error, reload } = useAutomations()
  const { upcoming = [], attention = [] } = answer?.overview ?? {}
  return (
    <WidgetContent from={{ isLoading: !error, error, reload }} isFilled={!!answer} empty="">
      <div className="flex gap-lg">
        <WidgetFigure
          to={createPageUrl('Automations', { tab: 'upcoming' })}
          value={upcoming.length}
          label={t('Upcoming')}
        />
        <WidgetFigure
          to={createPageUrl('Automations', { tab: 'attention' })}
          value={attention.length}
          label={t('Needs attention')}
          isUrgent={attention.length > 0}
        />
      </div>
    </WidgetContent>
  )
}
