import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/messaging/phonebooks/copy.ts'
import { RiridaVault } from '#client/ui/icons/RiridaVault.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'

/** Says how a number gets from the vault into the phone book: only there can anybody open it. */
export default function CrmVaultPhonebookImport() {
  const t = useText()
  return (
    <AppPage size="narrow">
      <CrmPageHeader title={t('Import a Vault phone contact')} />
      <AppEmptyState
        icon={RiridaVault}
        title={t('Start by selecting an unlocked phone item in Vault.')}
        description={t('Open a phone number there, and choose “Add to the phone book”. Nothing else leaves the vault.')}
        action={
          <Button asChild>
            <Link to={createPageUrl('Vault')}>{t('Open the vault')}</Link>
          </Button>
        }
      />
    </AppPage>
  )
}
