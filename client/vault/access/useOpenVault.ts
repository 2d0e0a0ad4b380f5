import { useEffect } from 'react'
import { useVault } from '#client/vault/shared/useVault.ts'

/** The open vault, for a dialog: it closes when the vault locks. */
export function useOpenVault(onClose: () => void) {
  const vault = useVault()
  const isOpen = !!vault.session
  useEffect(() => {
    if (!isOpen) onClose()
  }, [isOpen, onClose])
  return vault
}
