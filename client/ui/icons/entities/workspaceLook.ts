import { joinInitials } from '#client/ui/icons/entities/initialsOf.ts'

export interface WorkspaceLook {
  id?: string | null
  name?: string | null
  title?: string | null
  slug?: string | null
  raw_data?: object | null
  rawData?: object | null
  branding?: object | null
}

const logoFields = [
  'round_logo_url',
  'logo_url',
  'logoUrl',
  'rectangle_logo_url',
  'rectangleLogoUrl',
  'image_url',
  'imageUrl',
  'icon_url',
  'iconUrl',
  'avatar_url',
  'avatarUrl',
  'photo_url',
  'photoUrl',
]

/** The first address of a logo in the workspace, in its raw data or in its branding, or empty. */
export function workspaceLogoUrl(workspace: WorkspaceLook | null | undefined) {
  const raw = workspace?.raw_data ?? workspace?.rawData
  const branding = workspace?.branding ?? (raw as WorkspaceLook | undefined)?.branding
  for (const source of [workspace, raw, branding])
    for (const field of logoFields) {
      const address = (source as Record<string, unknown> | null | undefined)?.[field]
      if (typeof address === 'string' && address.trim()) return address.trim()
    }
  return ''
}

export const workspaceDisplayName = (workspace: WorkspaceLook | null | undefined, fallback = 'Workspace') =>
  (workspace?.name || workspace?.title || workspace?.slug || workspace?.id || '').trim() || fallback

/** "Harbour & Sons" is HS. */
export function workspaceInitials(workspace: WorkspaceLook | null | undefined) {
  const words = workspaceDisplayName(workspace, 'W').split(/\s+/)
  return joinInitials(words.filter(word => !/^[\p{P}\p{Sm}]+$/u.test(word)).slice(0, 2), 'W')
}
