import { useMemo, useState, useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { createWidget, runAnalytics } from '#client/dashboards/saved/data.ts'
import { WidgetResultView } from '#client/dashboards/saved/WidgetResultView.tsx'
import { useTimeZone } from '#client/tasks/shared/useTimeZone.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import {
  WIDGET_DATE_FIELDS,
  WIDGET_GROUP_FIELDS,
  type WidgetQuery,
  type WidgetType,
} from '#common/dashboards/saved/widgetQuery.ts'

interface AddWidgetDialogProps {
  dashboardId: string
  onClose: () => void
}

const fieldNames = {
  status: 'Status',
  priority: 'Priority',
  list_id: 'List',
  space_id: 'Space',
  assignee_emails: 'Assignee',
} as const
const dayNames = { created_date: 'Creation date', due_date: 'Due date', completed_at: 'Completion date' } as const

/** Makes a figure for everybody, and shows it before it is there. */
export default function AddWidgetDialog({ dashboardId, onClose }: AddWidgetDialogProps) {
  const t = useText()
  const request = useRequest('DASHBOARD_WIDGET', dashboardId)
  const [title, setTitle] = useState('')
  const [type, setType] = useState<WidgetType>('PIE_CHART')
  const [field, setField] = useState<keyof typeof fieldNames>('status')
  const [status, setStatus] = useState<'all' | 'open' | 'completed'>('open')
  const [dateField, setDateField] = useState<'any' | keyof typeof dayNames>('any')
  const [from, setFrom] = useState('')
  const [until, setUntil] = useState('')
  const query: WidgetQuery = {
    entity: 'TASK',
    metric: { type: 'COUNT' },
    ...(type !== 'METRIC' && { groupBy: [{ field }] }),
    ...(status !== 'all' && { status }),
    ...(dateField !== 'any' && { dateField, ...(from && { from }), ...(until && { until }) }),
  }

  return (
    <FormDialog
      title={t('Add widget')}
      saveLabel={t('Add widget')}
      canSave={!!title.trim()}
      save={() =>
        request.send(createWidget, { dashboard_id: dashboardId, type, title: title.trim(), query_json: query }, title)
      }
      request={request}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <FormField label={t('Title')}>
        <Input dir="auto" maxLength={200} value={title} onChange={event => setTitle(event.target.value)} />
      </FormField>
      <ChoiceField
        label={t('Show as')}
        value={type}
        onChange={setType}
        options={[
          ['PIE_CHART', t('Ring')],
          ['BAR_CHART', t('Bars')],
          ['TABLE', t('Table')],
          ['METRIC', t('Number')],
        ]}
      />
      <ChoiceField
        label={t('Tasks')}
        value={status}
        onChange={setStatus}
        options={[
          ['open', t('Open tasks')],
          ['completed', t('Completed tasks')],
          ['all', t('All tasks')],
        ]}
      />
      {type !== 'METRIC' && (
        <ChoiceField
          label={t('Group by')}
          value={field}
          onChange={setField}
          options={WIDGET_GROUP_FIELDS.TASK.map(each => [each, t(fieldNames[each])])}
        />
      )}
      <ChoiceField
        label={t('Limit to days')}
        value={dateField}
        onChange={setDateField}
        options={[['any', t('Any day')], ...WIDGET_DATE_FIELDS.TASK.map(each => [each, t(dayNames[each])] as const)]}
      />
      {dateField !== 'any' && (
        <div className="grid grid-cols-2 gap-md">
          <DayField label={t('From')} value={from} onChange={setFrom} />
          <DayField label={t('Until')} value={until} onChange={setUntil} min={from || undefined} />
        </div>
      )}
      <Preview key={JSON.stringify([type, query])} type={type} title={title || t('Preview')} query={query} />
    </FormDialog>
  )
}

function Preview({ type, title, query }: { type: WidgetType; title: string; query: WidgetQuery }) {
  const t = useText()
  const timeZone = useTimeZone()
  const [asked] = useState(query)
  const { subscribe, getSnapshot, reload } = useMemo(
    () => createCounting(() => runAnalytics({ query_json: asked, timeZone })),
    [asked, timeZone],
  )
  const { counted, error } = useSyncExternalStore(subscribe, getSnapshot)
  return (
    <section aria-label={t('Preview')} className="min-h-[240px]">
      {counted ? (
        // Its numbers would lead away from what somebody is making.
        <div inert>
          <WidgetResultView type={type} title={title} query={query} result={counted} />
        </div>
      ) : error ? (
        <Notice onRetry={reload}>{t('Could not load widget.')}</Notice>
      ) : (
        <Skeleton className="h-[220px]" />
      )}
    </section>
  )
}
