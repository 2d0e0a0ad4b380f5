import { createContext, use } from 'react'
import type { useVaultActions } from '#client/vault/items/useVaultActions.tsx'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'
import type { VaultFolder } from '#common/vault/vault.ts'

interface VaultPage extends ReturnType<typeof useVaultActions> {
  folders: VaultFolder[]
  /** Who has the icons of websites. Without it nobody is asked. */
  siteIcons?: string | null
  /** The account of the person. */
  userId: string
  /** With the keyboard, the focus follows. */
  open: (item: VaultItemRow, isByKeyboard?: boolean) => void
  openFolder: (id: string) => void
  edit: (item: VaultItemRow) => void
}

/** What rows, menus and the pane of an item can ask of the page. */
export const VaultContext = createContext<VaultPage | null>(null)

export function useVaultPage() {
  const page = use(VaultContext)
  if (!page) throw new Error('This belongs into the open vault')
  return page
}
