import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { ForConfigurers } from '#client/crm/foundation/shared/ForConfigurers.tsx'
import { useText } from '#client/crm/starters/copy.ts'
import { StarterInstaller } from '#client/crm/starters/shared/StarterInstaller.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** What trades begin with: pipelines, properties and more, to be installed at once and then changed at will. */
export default function CrmStarterConfigurations() {
  const t = useText()
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={t('Industry starter configurations')}
        description={t(
          'Choose the components you need, preview the changes, then install. Forms are drafts; follow-ups and external sending are not activated.',
        )}
      />
      <ForConfigurers>
        <StarterInstaller />
      </ForConfigurers>
    </AppPage>
  )
}
