import { useState } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/dashboards/operations/copy.ts'
import { OperationCard } from '#client/dashboards/operations/OperationCard.tsx'
import { RemoveButton } from '#client/dashboards/operations/RemoveButton.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

/** What this application itself reports on, and from what. */
const BUILTIN_DATA_SOURCES = [
  { name: 'Tasks', status: 'live' },
  { name: 'Meetings', status: 'live' },
  { name: 'Forms', status: 'live' },
  { name: 'CRM', status: 'ready' },
  { name: 'Finance', status: 'ready' },
  { name: 'HR', status: 'ready' },
] as const

/** Where figures come from. Services outside are only noted here. */
export function DataSources() {
  const t = useText()
  const sources = useRecords('DashboardDataSource', { sort: '-created_date', limit: 100 })
  const [isAdding, setIsAdding] = useState(false)
  return (
    <OperationCard
      title={t('Data sources')}
      add={{ label: t('Add'), name: t('Add a data source'), onClick: () => setIsAdding(true) }}
      list={sources}
    >
      <ul>
        {BUILTIN_DATA_SOURCES.map(({ name, status }) => (
          <li key={name}>
            <span>{t(name)}</span>
            <small>{t(status)}</small>
          </li>
        ))}
        {sources.records.map(({ id, name, created_by }) => (
          <li key={id}>
            <span dir="auto">{name}</span>
            <small>{t('API')}</small>
            <RemoveButton
              label={t('Delete {0}', name)}
              author={created_by}
              onClick={() =>
                void attempt(() => entities.DashboardDataSource.delete(id), { failed: t('It could not be deleted.') })
              }
            />
          </li>
        ))}
      </ul>
      {isAdding && <NewDataSource onClose={() => setIsAdding(false)} />}
    </OperationCard>
  )
}

function NewDataSource({ onClose }: { onClose: () => void }) {
  const t = useText()
  const [name, setName] = useState('')
  const [endpoint, setEndpoint] = useState('')
  async function save() {
    await entities.DashboardDataSource.create({
      name: name.trim(),
      endpoint: endpoint.trim(),
      source_type: 'EXTERNAL_API',
      status: 'configured',
    })
    toast({ title: t('Data source saved. Credentials remain server-side.') })
  }
  return (
    <FormDialog
      title={t('Add a data source')}
      saveLabel={t('Add')}
      canSave={!!name.trim() && !!endpoint.trim()}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Source name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      <FormField label={t('HTTPS API endpoint')}>
        <Input dir="ltr" maxLength={2000} value={endpoint} onChange={event => setEndpoint(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
