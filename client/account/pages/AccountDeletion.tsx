import { Link } from 'react-router'
import AccountDeletionSettings from '#client/account/security/AccountDeletionSettings.tsx'
import { useText } from '#client/account/security/copy.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'

/** A page for nothing else: mails lead here, and while an account is being erased it is the only one that opens. */
export default function AccountDeletion() {
  const t = useText()
  const closingOnly = useAuth().user?.account_deletion?.state === 'purging'
  return (
    <AppPage size="narrow">
      <AppPageHeader
        title={t('Account and data')}
        actions={
          !closingOnly && (
            <Button asChild variant="outline">
              <Link to="/Settings?section=security">{t('Back to account security')}</Link>
            </Button>
          )
        }
      />
      <AccountDeletionSettings closingOnly={closingOnly} />
    </AppPage>
  )
}
