import type { buildVaultSearchIndex } from '#client/vault/shared/buildVaultSearchIndex.ts'
import { foldLetters } from '#common/core/words.ts'

interface Wanted {
  isTrash: boolean
  /** The folder that is open. */
  folderId?: string
  /** What somebody looks for. */
  text: string
}

/**
 * The items that the list shows: favorites first and then by their names, and while somebody searches what was changed last, which is
 * how the index comes.
 */
export function visibleItems(index: ReturnType<typeof buildVaultSearchIndex>, { isTrash, folderId, text }: Wanted) {
  const words = foldLetters(text).split(/\s+/).filter(Boolean)
  const rows = index
    .filter(
      entry =>
        (entry.row.status === 'TRASHED') === isTrash &&
        (!folderId || entry.row.folderId === folderId) &&
        words.every(word => entry.text.includes(word)),
    )
    .map(({ row }) => row)
  if (words.length) return rows
  const { compare } = new Intl.Collator(undefined, { numeric: true })
  return rows.toSorted((a, b) => Number(b.favorite) - Number(a.favorite) || compare(a.title, b.title))
}
