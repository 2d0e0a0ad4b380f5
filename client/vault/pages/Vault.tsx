/*
 * Chooses what the vault page shows from the shared vault state: a notice without encryption, the
 * workbench with a session, otherwise the door for unlocking or setting up. While no profile is
 * known it shows the loader, which also takes a failed read and a way to repeat it. Its effects
 * read the profile, fetch the workbench ahead of time and follow changes for as long as the page
 * is there.
 */
import { useEffect, useState } from 'react'
import { useSearchParams } from 'react-router'
import { keepErrorsSecret } from '#client/core/crashes/secrecy.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { openVaultAccess } from '#client/vault/access/openVaultAccess.ts'
import { useText } from '#client/vault/door/copy.ts'
import { RecoveryKeyDialog } from '#client/vault/door/RecoveryKeyDialog.tsx'
import { SetUpVault } from '#client/vault/door/SetUpVault.tsx'
import { UnlockVault } from '#client/vault/door/UnlockVault.tsx'
import { VaultDoor } from '#client/vault/door/VaultDoor.tsx'
import { followVault } from '#client/vault/shared/followVault.ts'
import { useVault } from '#client/vault/shared/useVault.ts'
import { canEncrypt } from '#client/vault/shared/vaultCrypto.ts'
import { readVaultProfile } from '#client/vault/shared/vaultKeys.ts'

const VaultWorkbench = lazyPage(() => import('#client/vault/items/VaultWorkbench.tsx'), 'VaultWorkbench')

/** The person's vault: to be set up, locked, or open. */
export default function Vault() {
  const t = useText()
  const { profile, session, recovery } = useVault()
  const [error, setError] = useState<Error | null>(null)

  useEffect(() => {
    if (canEncrypt()) readVaultProfile().catch(setError)
  }, [])
  useEffect(() => {
    VaultWorkbench.preload().catch(() => {}) // it says so itself when it is to show
  }, [])
  // The effect hands back the function from `followVault`, so leaving the page ends the watching
  // and clears a waiting refresh.
  useEffect(() => followVault(), [])
  // So lead notices of requests, which wait for the vault to open.
  const [search, setSearch] = useSearchParams()
  // A recovery key still on show counts as not yet open, so the access view waits until it is
  // gone.
  const isOpen = !!session && !recovery
  const wantsAccess = search.get('open') === 'access'
  useEffect(() => {
    if (!isOpen || !wantsAccess) return
    // Taken out of the address before the view opens, and without a new history entry, so that
    // going back does not open it again. This drops all other search parameters too.
    setSearch({}, { replace: true })
    openVaultAccess()
  }, [isOpen, wantsAccess, setSearch])
  useEffect(() => {
    keepErrorsSecret('vault page', true)
    return () => keepErrorsSecret('vault page', false)
  }, [])

  const reload = () => {
    setError(null)
    readVaultProfile().catch(setError)
  }

  // The early returns stand below all hooks, because React needs the same hooks in the same order
  // at each render.
  if (!canEncrypt())
    return (
      <VaultDoor
        title={t('The vault needs a secure connection')}
        lines={[
          t(
            'Browsers encrypt nothing on a page that came over plain HTTP. Open Ririda with an address that begins with https://.',
          ),
        ]}
      />
    )
  if (session)
    return (
      <>
        <LateContent name="vault">
          <VaultWorkbench />
        </LateContent>
        {recovery && <RecoveryKeyDialog key={recovery.code} code={recovery.code} />}
      </>
    )
  if (profile) return <UnlockVault />
  // Null means that there is no vault yet. An undefined profile is merely unread and falls through
  // to the loader, so the strict comparison matters.
  if (profile === null) return <SetUpVault />
  return (
    <AppPage>
      <UnreadRecords error={error} reload={reload} title={t('Your vault could not be reached')} />
    </AppPage>
  )
}
