import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { useText } from '#client/vault/shared/copy.ts'
import { findVaultLoss } from '#client/vault/shared/findVaultLoss.ts'

/** Asks whether the vault of a workspace may close to a member, or to all who have these roles, if company items are lost by that. */
export function useMayCloseVault() {
  const t = useText()
  const { confirm } = useAppDialogs()
  return async (...whose: Parameters<typeof findVaultLoss>) => {
    const loss = await findVaultLoss(...whose)
    if (!loss) return true
    return confirm({
      tone: 'danger',
      title: t('The company vault closes to them'),
      description: loss,
      confirmLabel: t('Close it'),
      cancelLabel: t('Cancel'),
    })
  }
}
