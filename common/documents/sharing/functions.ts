import { change, read } from '#common/core/functions.ts'
import type { LibraryRef } from '#common/documents/functions.ts'

/** Lets whoever has the link look at an item, and at all that its maker reads in it, for so many days. */
export const makeLibraryLink = change<
  (input: LibraryRef & { workspace_id?: string; days: number; download_allowed: boolean }) => {
    /** Nobody can read it again. */
    path: string
  }
>({ cooldownMs: 0 })

/** The links to an item, the newest first. One is no longer open if whoever has made it has left, or does not read the item any more. */
export const listLibraryLinks = read<
  (input: LibraryRef & { workspace_id?: string }) => { id: string; expires_at: string; is_open: boolean }[]
>({ staleIfError: false })

export const revokeLibraryLink =
  change<(input: LibraryRef & { workspace_id?: string; link_id: string }) => { revoked: true }>()

/** A library, a folder or a file as visitors see it. */
export interface SharedNode {
  id: string
  kind: 'FOLDER' | 'FILE'
  name: string
  mimeType?: string
  size?: number
  /** An instant, of a file. */
  addedAt?: string
  downloadAllowed: boolean
  /** Of a picture. */
  picture?: string
}

/** What a link opens, or a folder in it. */
export const readSharedFolder = read<
  (input: { token: string; id?: string; cursor?: string }) => {
    current: { name: string; parentId?: string }
    items: SharedNode[]
    next?: string
  }
>({ staleIfError: false, isAccountWide: true })

export const openSharedFile = read<(input: { token: string; id: string; download?: boolean }) => { path: string }>({
  isDirect: true,
})
