import { groupBy } from '#common/core/groupBy.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber, locales } from '#common/core/text/numbers.ts'

// Two people can put two folders into each other at once, and a folder can lose the one around it: no walk may go in a circle,
// and no folder may be lost.

interface Folder {
  id: string
  name: string
  parent_folder_id?: string | null
}

const byParent = <F extends Folder>(folders: readonly F[]) =>
  groupBy(folders, ({ parent_folder_id }) => parent_folder_id ?? '')

/** The folder, and all below it. */
export function folderSubtreeIds(folders: readonly Folder[], folderId: string) {
  const inside = byParent(folders)
  const found = new Set(folderId ? [folderId] : [])
  for (const id of found) for (const folder of inside.get(id) ?? []) found.add(folder.id) // goes on with what it adds
  return found
}

/** The clips that lie in the folder, or in one below it. */
export function clipsInFolderTree<Clip extends { folder_id?: string | null }>(
  clips: readonly Clip[],
  folderId: string,
  folders: readonly Folder[],
) {
  const inside = folderSubtreeIds(folders, folderId)
  return clips.filter(({ folder_id }) => !!folder_id && inside.has(folder_id))
}

/** Every folder once, each followed by those in it. Those come last that lie in nothing that is there. */
export function flattenFolderTree<F extends Folder>(folders: readonly F[], language: Language) {
  const { compare } = new Intl.Collator(locales[language])
  const inside = byParent(folders.toSorted((one, other) => compare(one.name, other.name)))
  const known = new Set(folders.map(({ id }) => id))
  const lost = folders.filter(({ parent_folder_id }) => parent_folder_id && !known.has(parent_folder_id))
  const shown = new Map<string, { folder: F; depth: number }>()
  for (const top of [...(inside.get('') ?? []), ...lost, ...folders]) {
    const waiting = [{ folder: top, depth: 0 }]
    for (let next = waiting.pop(); next; next = waiting.pop()) {
      const { folder, depth } = next
      if (shown.has(folder.id)) continue
      shown.set(folder.id, next)
      waiting.push(...(inside.get(folder.id) ?? []).map(each => ({ folder: each, depth: depth + 1 })).toReversed())
    }
  }
  return [...shown.values()]
}

/** How many clips lie in each folder and below it, for a whole tree as `flattenFolderTree` has it. */
export function countClips(clips: readonly { folder_id?: string | null }[], tree: readonly { folder: Folder }[]) {
  const counts = new Map<string, number>()
  const add = (id: string, count: number) => counts.set(id, (counts.get(id) ?? 0) + count)
  for (const { folder_id } of clips) if (folder_id) add(folder_id, 1)
  for (const { folder } of tree.toReversed()) {
    const count = counts.get(folder.id)
    if (count && folder.parent_folder_id) add(folder.parent_folder_id, count)
  }
  return counts
}

/** The folders from the top down to this one. */
export function folderPath<F extends Folder>(folders: readonly F[], folderId: string) {
  const byId = new Map(folders.map(folder => [folder.id, folder]))
  const path = new Set<F>()
  for (let folder = byId.get(folderId); folder && !path.has(folder); folder = byId.get(folder.parent_folder_id ?? ''))
    path.add(folder)
  return [...path].toReversed()
}

const names = { en: ['clip', 'clips'], fa: ['کلیپ', 'کلیپ'], tr: ['klip', 'klip'] } as const
const unnamed = { en: 'Clip folder', fa: 'پوشهٔ کلیپ', tr: 'Klip klasörü' } as const

/** What stands for a shared folder: "Training · 2 clips". */
export const clipFolderLabel = ({ name }: Pick<Folder, 'name'>, count: number, language: Language) =>
  `${name.trim() || unnamed[language]} · ${formatNumber(count, language)} ${names[language][count === 1 ? 0 : 1]}`
