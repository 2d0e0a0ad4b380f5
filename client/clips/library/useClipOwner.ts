import { useText } from '#client/clips/copy.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'

/** Who has made a clip, as the person knows them. */
export function useClipOwner({ created_by, workspace_id }: Pick<Clip, 'created_by' | 'workspace_id'>) {
  const t = useText()
  const personOf = usePersonOf(workspace_id)
  if (created_by === useAuth().user?.email) return t('Me')
  return personOf(created_by).name
}
