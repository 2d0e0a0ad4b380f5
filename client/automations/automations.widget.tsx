import { useText } from '#client/automations/overview/copy.ts'
import { useAutomations } from '#client/automations/overview/useAutomations.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetFigure } from '#client/ui/widgets/WidgetFigure.tsx'

/** How many runs come next, and how many need somebody. */
export default function AutomationsWidget() {
  const t = useText()
  const { answer, error, reload } = useAutomations()
  const { items = [], overview } = answer ?? {}
  const paused = new Set(items.flatMap(({ id, is_active }) => (is_active ? [] : id)))
  // What is paused needs nobody: it does not stand there either.
  const attention = overview?.attention.filter(({ automation_rule_id: id }) => !paused.has(id)).length ?? 0
  return (
    <WidgetContent from={{ isLoading: !error, error, reload }} isFilled={!!answer} empty="">
      <div className="flex gap-lg">
        <WidgetFigure
          to={createPageUrl('Automations', { tab: 'upcoming' })}
          value={overview?.upcoming.length ?? 0}
          label={t('Upcoming')}
        />
        <WidgetFigure
          to={createPageUrl('Automations', { tab: 'attention' })}
          value={attention}
          label={t('Needs attention')}
          isUrgent={attention > 0}
        />
      </div>
    </WidgetContent>
  )
}
