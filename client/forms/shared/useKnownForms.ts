import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

/** The forms that somebody looks after or can fill in, all or those of one list, the latest change first. */
export function useKnownForms(listId?: string) {
  const { roleTier } = useWorkspaceAccess()
  const { user } = useAuth()
  const query = listId ? { target_list_id: listId } : {}
  const { records, ...reading } = useRecords(
    'Form',
    { query, sort: '-updated_date', limit: 200, projection: 'row' },
    { isWhole: true },
  )
  const forms = records
    .map(form => ({ form, isManager: roleTier === 'owner' || form.created_by === user?.email }))
    .filter(({ form, isManager }) => isManager || (form.status === 'PUBLISHED' && !form.is_archived))
  return { ...reading, forms }
}
