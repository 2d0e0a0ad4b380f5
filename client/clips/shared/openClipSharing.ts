import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { ClipShareMode } from '#common/clips/sharing/records.ts'

export interface ClipSharing {
  /** A clip, or a folder with all that lies in it. */
  what: 'clip' | 'folder'
  id: string
  name: string
  workspaceId: string | null
  mode: ClipShareMode
}

/** Asks where clips are to go, and sends them there. */
export const openClipSharing = createDialog<ClipSharing>(() => import('#client/clips/library/ShareClipsDialog.tsx'))
