import { useEffect } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useVault } from '#client/vault/shared/useVault.ts'

/** What the server answers about the vault, read again whenever something in it has changed. */
export function useVaultAnswer<Answer>(read: () => Promise<Answer>) {
  const { items } = useVault()
  const { answer, error, refresh } = useAnswer(read)
  useEffect(refresh, [refresh, items])
  return { answer, error, refresh }
}
