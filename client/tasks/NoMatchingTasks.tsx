import { useText } from '#client/tasks/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'

/** A status that no task has left has no chip any more, by which its filter could be taken back: `onClear` does that. */
export function NoMatchingTasks({ onClear }: { onClear?: () => void }) {
  const t = useText()
  return (
    <AppEmptyState
      title={t('No matching tasks')}
      description={t('No tasks match these filters.')}
      action={
        onClear && (
          <Button variant="outline" onClick={onClear}>
            {t('Clear filters')}
          </Button>
        )
      }
    />
  )
}
