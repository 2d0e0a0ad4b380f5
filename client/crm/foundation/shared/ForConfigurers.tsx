import type { ReactNode } from 'react'
import { useText } from '#client/crm/foundation/copy.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'

/** What only those see who configure the CRM. Others, whom a link may have led there, read who does that. */
export function ForConfigurers({ children }: { children: ReactNode }) {
  const t = useText()
  const { access } = useCrmGate()
  return access?.capabilities.configure ? children : <p>{t('Whoever configures the CRM changes this.')}</p>
}
