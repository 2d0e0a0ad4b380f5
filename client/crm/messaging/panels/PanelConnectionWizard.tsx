import { useState } from 'react'
import { PanelActivationStep } from '#client/crm/messaging/panels/PanelActivationStep.tsx'
import { PanelCredentialsStep } from '#client/crm/messaging/panels/PanelCredentialsStep.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface PanelConnectionWizardProps {
  panel?: RecordOf<'SmsPanel'>
  isRenewed?: boolean
  onClose: () => void
}

/** First what opens an account, then the lines from which the workspace writes. */
export default function PanelConnectionWizard({ panel, isRenewed, onClose }: PanelConnectionWizardProps) {
  const [connected, setConnected] = useState(isRenewed ? undefined : panel)
  return connected ? (
    <PanelActivationStep panel={connected} onClose={onClose} />
  ) : (
    <PanelCredentialsStep
      panel={panel}
      onClose={onClose}
      onSaved={saved => {
        // Whoever only renews the key has chosen the lines already.
        if (saved.enabled) onClose()
        else setConnected(saved)
      }}
    />
  )
}
