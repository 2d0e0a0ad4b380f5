import { useSyncExternalStore } from 'react'
import { vaultState } from '#client/vault/shared/vaultState.ts'

/** The person's vault as it is now: its folders and items while it is open, and nothing readable while it is locked. */
export const useVault = () => useSyncExternalStore(vaultState.subscribe, vaultState.getSnapshot)
