import { useText } from '#client/templates/copy.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'

/** A list that begins without tasks. */
export function CreationListPage() {
  const t = useText()
  return <AppEmptyState illustration={<EmptyListDrawing />} title={t('This list is ready for its first task')} />
}
