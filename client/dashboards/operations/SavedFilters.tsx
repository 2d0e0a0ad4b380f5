import { useState } from 'react'
import { Link } from 'react-router'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/dashboards/operations/copy.ts'
import { OperationCard } from '#client/dashboards/operations/OperationCard.tsx'
import { RemoveButton } from '#client/dashboards/operations/RemoveButton.tsx'
import type { Figures } from '#client/dashboards/work/FiguresContext.ts'
import { CountList } from '#client/dashboards/work/widgets/CountList.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { FILTER_PRIORITIES, FILTER_STATUSES } from '#common/dashboards/deliveries/records.ts'

/** Ways from figures to the tasks that people look at again and again. */
export function SavedFilters({ figures }: { figures: Figures | null }) {
  const t = useText()
  const filters = useRecords('DashboardSavedFilter', { sort: '-created_date', limit: 100 })
  const [isAdding, setIsAdding] = useState(false)
  const { overdue, dueToday } = figures?.rows.signalCounts ?? { overdue: 0, dueToday: 0 }
  const ways = [
    { key: 'overdue' as const, name: t('Overdue work'), value: overdue, isLate: true },
    { key: 'dueToday' as const, name: t('Due today'), value: dueToday },
  ]
  return (
    <OperationCard
      title={t('Saved filters & drill-down')}
      add={{ label: t('Save'), name: t('Save a filter'), onClick: () => setIsAdding(true) }}
      list={filters}
    >
      {figures && <CountList rows={ways.map(way => ({ ...way, to: figures.reportOnSignal(way.key) }))} />}
      <ul>
        {filters.records.map(({ id, name, created_by }) => (
          <li key={id}>
            <Link to={createPageUrl('MyTasks', { tab: 'workspace', saved_filter: id })} dir="auto">
              {name}
            </Link>
            <RemoveButton
              label={t('Delete {0}', name)}
              author={created_by}
              onClick={() =>
                void attempt(() => entities.DashboardSavedFilter.delete(id), { failed: t('It could not be deleted.') })
              }
            />
          </li>
        ))}
      </ul>
      {isAdding && <NewFilter onClose={() => setIsAdding(false)} />}
    </OperationCard>
  )
}

function NewFilter({ onClose }: { onClose: () => void }) {
  const t = useText()
  const [name, setName] = useState('')
  const [status, setStatus] = useState<(typeof FILTER_STATUSES)[number]>('all')
  const [priority, setPriority] = useState<(typeof FILTER_PRIORITIES)[number]>('all')
  async function save() {
    await entities.DashboardSavedFilter.create({ name: name.trim(), filter_json: { status, priority } })
    toast({ title: t('Reusable dashboard filter saved.') })
  }
  return (
    <FormDialog title={t('Save a filter')} saveLabel={t('Save')} canSave={!!name.trim()} save={save} onClose={onClose}>
      <FormField label={t('Filter name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={event => setName(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('Status')}
        value={status}
        onChange={setStatus}
        options={[
          ['all', t('Any status')],
          ['open', t('Open')],
          ['overdue', t('Overdue')],
          ['completed', t('Completed')],
        ]}
      />
      <ChoiceField
        label={t('Priority')}
        value={priority}
        onChange={setPriority}
        options={[
          ['all', t('Any priority')],
          ['Urgent', t('Urgent')],
          ['High', t('High')],
          ['Normal', t('Normal')],
        ]}
      />
    </FormDialog>
  )
}
