import { normalizeHexColor } from '#common/core/hexColor.ts'

/** For what has no colour of its own, and to choose from. */
export const ENTITY_COLOR_PALETTE = [
  '#6D4AFF',
  '#3B82F6',
  '#0EA5E9',
  '#14B8A6',
  '#22C55E',
  '#EAB308',
  '#F97316',
  '#EF4444',
  '#EC4899',
  '#A855F7',
  '#A78BFA',
  '#94A3B8',
] as const

const FOLDER_DEFAULT_COLOR = '#f97316'

/** Six digits in lower case: "#ABC" and "abc" are #aabbcc. What is no such colour gives the one of all folders. */
export function normalizeFolderColor(color: string | null | undefined) {
  return normalizeHexColor(`#${color?.trim().replace(/^#/, '')}`) ?? FOLDER_DEFAULT_COLOR
}

export type EntityKind = 'SPACE' | 'FOLDER' | 'LIST' | 'CHANNEL' | 'WORKSPACE'

/** The same thing has the same colour for everybody: FNV-1a over its id. */
export function automaticColor(text: string) {
  let hash = 0x811c9dc5
  for (let at = 0; at < text.length; at++) hash = Math.imul(hash ^ text.charCodeAt(at), 0x01000193)
  return ENTITY_COLOR_PALETTE[(hash >>> 0) % ENTITY_COLOR_PALETTE.length]!
}

export function entityColor(entity: { color?: string | null }, kind: EntityKind = 'SPACE') {
  if (kind === 'FOLDER') return normalizeFolderColor(entity.color)
  return entity.color || (kind === 'SPACE' ? 'var(--color-text-muted)' : 'var(--color-text)')
}
