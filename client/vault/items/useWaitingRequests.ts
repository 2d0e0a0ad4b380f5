import { useEffect, useState } from 'react'
import { useVault } from '#client/vault/shared/useVault.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'

/** How many people ask for an item of the person. It is read with the vault: a new request reaches it as any change does. */
export function useWaitingRequests() {
  const { items, loadState } = useVault()
  const [count, setCount] = useState(0)
  useEffect(() => {
    if (loadState !== 'ready') return
    let isNewest = true
    vaultApi.incomingAccessRequests().then(
      requests => isNewest && setCount(requests.length),
      () => {}, // the dialog says so
    )
    return () => void (isNewest = false)
  }, [items, loadState])
  return count
}
