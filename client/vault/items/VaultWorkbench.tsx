import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { openVaultAccess } from '#client/vault/access/openVaultAccess.ts'
import { openVaultFolder } from '#client/vault/access/openVaultFolder.ts'
import { openVaultSharing } from '#client/vault/access/openVaultSharing.ts'
import { useText } from '#client/vault/door/copy.ts'
import { useVault } from '#client/vault/shared/useVault.ts'
import { lockVault } from '#client/vault/shared/vaultKeys.ts'

/** The open vault. */
export default function VaultWorkbench() {
  const t = useText()
  const { items, folders } = useVault()
  return (
    <AppPage>
      <AppPageHeader
        title={t('Vault')}
        actions={
          <>
            <Button variant="ghost" onClick={() => openVaultAccess()}>
              {t('Access')}
            </Button>
            <Button variant="ghost" onClick={() => openVaultFolder()}>
              {t('New folder')}
            </Button>
            <Button variant="secondary" onClick={lockVault}>
              {t('Lock')}
            </Button>
          </>
        }
      />
      {folders.map(folder => (
        <Button key={folder.id} variant="ghost" className="justify-start" onClick={() => openVaultFolder({ folder })}>
          {folder.name}
        </Button>
      ))}
      {items.map(item => (
        <Button key={item.id} variant="ghost" className="justify-start" onClick={() => openVaultSharing({ item })}>
          {item.title}
        </Button>
      ))}
    </AppPage>
  )
}
