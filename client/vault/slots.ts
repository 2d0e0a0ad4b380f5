import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    /** Below what an open item is mostly there for: what else the person can do with what it says. */
    VaultItemTools: { item: VaultItemRow }
  }
}
