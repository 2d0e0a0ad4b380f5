import { useRecord } from '#client/core/data/useRecord.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Answers whose tasks a saved view shows, by name. */
export function useViewPlace() {
  const { spaces, folders, lists } = usePlaces()
  const { record: workspace } = useRecord('Workspace', getActiveWorkspaceId())
  const places = new Map<string, string>([...spaces, ...folders, ...lists].map(({ id, name }) => [id, name]))
  return ({ scope_type, scope_id }: Pick<RecordOf<'View'>, 'scope_type' | 'scope_id'>) =>
    scope_type === 'WORKSPACE' ? workspace?.name : places.get(scope_id)
}
