import { useMemo } from 'react'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecordsIn } from '#client/core/data/useRecordsIn.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { isOffered } from '#common/clips/isOffered.ts'
import type { RecordOf } from '#common/core/records.ts'

export type Clip = RecordOf<'ScreenClip'>
export type Folder = RecordOf<'ScreenClipFolder'>

const clips = { sort: '-created_date', projection: 'clip_list', limit: 500 } as const
const many = { limit: 1000 } as const

/** All clips and folders of a person, in whichever of their workspaces, the newest first. */
export function useLibrary() {
  const workspaces = useShellContext()?.workspaces
  const email = useAuth().user?.email
  const access = useOptionalWorkspaceAccess()
  const ids = useMemo(() => workspaces?.map(({ id }) => id) ?? [], [workspaces])
  const found = useRecordsIn('ScreenClip', clips, ids)
  const folders = useRecordsIn('ScreenClipFolder', many, ids)
  const stars = useRecordsIn('ScreenClipStar', many, ids)
  const sorted = useMemo(
    () =>
      found.records
        .filter(clip => isOffered(clip, email) && (clip.file_url || clip.created_by === email))
        .toSorted((one, other) => (one.created_date < other.created_date ? 1 : -1)),
    [found.records, email],
  )
  return {
    clips: sorted,
    folders: folders.records,
    stars: stars.records,
    isLoading: found.isLoading || folders.isLoading,
    error: found.error ?? folders.error,
    reload: () => {
      for (const each of [found, folders, stars]) each.reload()
    },
    workspaces: workspaces ?? [],
    /** Guests have clips of their own here, and no folders. */
    hasFolders: !access?.isGuest && !access?.isIntern,
    nameOfWorkspace: (id: string | null) => workspaces?.find(each => each.id === id)?.name ?? '',
    /** Its author changes a clip, and whoever looks after the workspace. */
    mayChange: ({ created_by, workspace_id }: Clip) =>
      created_by === email ||
      (!!access?.isAdminLike && access.workspace?.id === workspace_id) ||
      workspaces?.find(({ id }) => id === workspace_id)?.owner_email === email,
  }
}
export type Library = ReturnType<typeof useLibrary>
