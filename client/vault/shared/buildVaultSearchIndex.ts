import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'
import { foldLetters } from '#common/core/words.ts'

/** What files hold is no text, and can be megabytes. */
const withoutFiles = (key: string, value: unknown) => (key === 'dataUrl' || key === 'imageDataUrl' ? undefined : value)

/** Texts in which a search looks: all that an item says, its secrets too. They are only in the memory of this page. */
export const buildVaultSearchIndex = (rows: VaultItemRow[]) =>
  rows
    .map(row => ({
      row,
      updatedAt: Date.parse(row.updatedAt),
      text: foldLetters(`${row.title} ${row.type} ${JSON.stringify(row.payload, withoutFiles)}`),
    }))
    .sort((a, b) => b.updatedAt - a.updatedAt)
