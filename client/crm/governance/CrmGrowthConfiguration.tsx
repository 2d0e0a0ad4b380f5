import { useState } from 'react'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { ForConfigurers } from '#client/crm/foundation/shared/ForConfigurers.tsx'
import { useText } from '#client/crm/governance/copy.ts'
import { GrowthDraftComposer } from '#client/crm/governance/GrowthDraftComposer.tsx'
import { GrowthSimulationPanel } from '#client/crm/governance/GrowthSimulationPanel.tsx'
import { ProposedNames } from '#client/crm/governance/ProposedNames.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'

/** Where several changes to the configuration are prepared together, tried out, and published one by one. */
export default function CrmGrowthConfiguration() {
  const t = useText()
  const [draftId, setDraftId] = useState('')
  return (
    <AppPage>
      <CrmPageHeader
        title={t('Configuration simulation and publishing')}
        description={t('Preview dependent changes and selectively publish against current versions.')}
      />
      <ForConfigurers>
        <div className="settings-area">
          <GrowthDraftComposer onSaved={setDraftId} />
          <GrowthSimulationPanel draftId={draftId} onDraft={setDraftId} />
          <ProposedNames onSaved={setDraftId} />
        </div>
      </ForConfigurers>
    </AppPage>
  )
}
