import { useText } from '#client/clips/copy.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** Who has made a clip, as the person knows them. */
export function useClipOwner({ created_by, workspace_id }: Pick<Clip, 'created_by' | 'workspace_id'>) {
  const t = useText()
  const { members } = useMemberDirectory(workspace_id ?? undefined)
  if (created_by === useAuth().user?.email) return t('Me')
  return members.find(({ email }) => email === created_by)?.name || created_by
}
