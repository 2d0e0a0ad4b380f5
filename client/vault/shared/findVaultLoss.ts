import { textIn } from '#client/vault/shared/copy.ts'
import { vaultApi } from '#client/vault/shared/vaultApi.ts'

/** Says what a workspace loses if its vault closes to a member, or to all who have these roles. Mostly that is nothing. */
export async function findVaultLoss(...whose: Parameters<typeof vaultApi.countOnlyTheirs>) {
  const t = textIn()
  const count = await vaultApi.countOnlyTheirs(...whose).catch(() => undefined)
  if (count === undefined) return t('It could not be found out whether company items of the vault are lost with them.')
  if (!count) return ''
  return t(
    'Company items of the vault that only they can open: {0}. Ask them to share these with somebody first.',
    count,
  )
}
