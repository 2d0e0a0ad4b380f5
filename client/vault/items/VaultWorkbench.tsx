import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/vault/door/copy.ts'
import { useVault } from '#client/vault/shared/useVault.ts'
import { lockVault } from '#client/vault/shared/vaultKeys.ts'

/** The open vault. */
export default function VaultWorkbench() {
  const t = useText()
  const { items } = useVault()
  return (
    <AppPage>
      <AppPageHeader title={t('Vault')} actions={<Button onClick={lockVault}>{t('Lock')}</Button>} />
      {items.map(({ id, title }) => (
        <div key={id}>{title}</div>
      ))}
    </AppPage>
  )
}
