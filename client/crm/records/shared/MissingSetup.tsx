import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/records/shared/copy.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

const needs = {
  DEAL: 'Deals need a sales pipeline first.',
  TICKET: 'Tickets need a support queue first.',
} as const

interface MissingSetupProps {
  /** Where nothing was found, as `useRecords` tells it. */
  from: { error: unknown; reload: () => void }
  /** What people cannot add without it. */
  kind: keyof typeof needs
}

/** Leads to where pipelines and queues are added, unless it is only not known whether there are any. */
export function MissingSetup({ from: { error, reload }, kind }: MissingSetupProps) {
  const t = useText()
  if (error) return <ErrorNotice error={error} className="md:col-span-2" onRetry={reload} />
  return (
    <Notice className="md:col-span-2">
      {t(needs[kind])} <Link to={createPageUrl('CRM', { section: 'configuration' })}>{t('Set up the CRM')}</Link>
    </Notice>
  )
}
