import { useMemo, useState, useSyncExternalStore } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createCounting } from '#client/core/data/createCounting.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { createWidget, runAnalytics } from '#client/dashboards/saved/data.ts'
import { UncountedWidget } from '#client/dashboards/saved/UncountedWidget.tsx'
import { useWidgetGroups } from '#client/dashboards/saved/useWidgetGroups.ts'
import { kindsOf } from '#client/dashboards/saved/useWidgetResult.ts'
import { WidgetResultView } from '#client/dashboards/saved/WidgetResultView.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { fieldsOf, fieldTitle } from '#common/crm/records/fields.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'
import {
  allowedAggregations,
  WIDGET_DATE_FIELDS,
  WIDGET_GROUP_FIELDS,
  WIDGET_STATUS_OPTIONS,
  type WidgetMetric,
  type WidgetQuery,
  type WidgetType,
} from '#common/dashboards/saved/widgetQuery.ts'

interface AddWidgetDialogProps {
  dashboardId: string
  /** What it counts, to begin with. */
  source?: Source
  /** In which it adds up amounts, to begin with. */
  currency?: string
  onClose: () => void
}

const sourceNames = { TASK: 'Tasks', LEAD: 'Leads', DEAL: 'Deals', TICKET: 'Tickets', QUOTE: 'Quotations' } as const
/** Of tasks. Records of the CRM say themselves what their fields are called. */
const fieldNames = {
  status: 'Status',
  priority: 'Priority',
  list_id: 'List',
  space_id: 'Space',
  assignee_emails: 'Assignee',
  created_date: 'Creation date',
  due_date: 'Due date',
  completed_at: 'Completion date',
} as const
const taskStatusNames = { open: 'Open tasks', completed: 'Completed tasks' } as const
const metricNames = {
  COUNT: 'Count',
  SUM: 'Sum of amounts',
  AVG: 'Average amount',
  MIN: 'Smallest amount',
  MAX: 'Largest amount',
  WEIGHTED_SUM: 'Forecast: amounts by the chance of their stage',
} as const
const currencies = [...new Set(['EUR', 'USD', 'IRR', 'TRY', ...Intl.supportedValuesOf('currency')])]

type Source = keyof typeof sourceNames

/** Makes a figure for everybody, and shows it before it is there. */
export default function AddWidgetDialog(props: AddWidgetDialogProps) {
  const { dashboardId, source: first = 'TASK', currency: usual, onClose } = props
  const t = useText()
  const { language } = useLanguage()
  const { canAccessApp } = useWorkspaceAccess()
  const request = useRequest('DASHBOARD_WIDGET', dashboardId)
  const [title, setTitle] = useState('')
  const [type, setType] = useState<WidgetType>('PIE_CHART')
  const [source, setSource] = useState<Source>(first)
  const [wantedMetric, setMetric] = useState<WidgetMetric>('COUNT')
  const [currency, setCurrency] = useState(() => usual ?? localCurrency(language))
  const [wantedField, setField] = useState('status')
  const [status, setStatus] = useState(first === 'TASK' ? 'open' : 'all')
  const [dateField, setDateField] = useState('any')
  const [from, setFrom] = useState('')
  const [until, setUntil] = useState('')
  const metrics = allowedAggregations(source, type)
  const metric = metrics.includes(wantedMetric) ? wantedMetric : 'COUNT'
  const fields = WIDGET_GROUP_FIELDS[source]
  const field = fields.includes(wantedField) ? wantedField : fields[0]!
  const query: WidgetQuery = {
    entity: source,
    metric: { type: metric },
    ...(metric !== 'COUNT' && { currency }),
    ...(type !== 'METRIC' && { groupBy: [{ field }] }),
    ...(status !== 'all' && { status }),
    ...(dateField !== 'any' && { dateField, ...(from && { from }), ...(until && { until }) }),
  }
  function changeSource(next: Source) {
    setSource(next)
    setStatus(next === 'TASK' ? 'open' : 'all')
    setDateField('any')
  }
  const nameOf = (field: string) => {
    const ofCrm = source === 'TASK' ? undefined : fieldsOf(source).find(({ name }) => name === field)
    return ofCrm ? fieldTitle(ofCrm, language) : t(fieldNames[field as keyof typeof fieldNames])
  }
  const statusName = (value: string) =>
    source === 'TASK' ? t(taskStatusNames[value as 'open']) : recordStatusLabel(value, language)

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
      {canAccessApp('crm') && (
        <ChoiceField
          label={t('What it counts')}
          value={source}
          onChange={changeSource}
          options={Object.entries(sourceNames).map(([key, name]) => [key as Source, t(name)])}
        />
      )}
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
      {metrics.length > 1 && (
        <ChoiceField
          label={t('Measure')}
          value={metric}
          onChange={setMetric}
          options={metrics.map(each => [each, t(metricNames[each])])}
        />
      )}
      {metric !== 'COUNT' && (
        <ChoiceField
          label={t('Currency')}
          value={currency}
          onChange={setCurrency}
          options={currencies.map(code => [code, code])}
        />
      )}
      <ChoiceField
        label={source === 'TASK' ? t('Tasks') : t('Status')}
        value={status}
        onChange={setStatus}
        options={[
          ...WIDGET_STATUS_OPTIONS[source].map(value => [value, statusName(value)] as const),
          ['all', source === 'TASK' ? t('All tasks') : t('All')],
        ]}
      />
      {type !== 'METRIC' && (
        <ChoiceField
          label={t('Group by')}
          value={field}
          onChange={setField}
          options={fields.map(each => [each, nameOf(each)])}
        />
      )}
      <ChoiceField
        label={t('Limit to days')}
        value={dateField}
        onChange={setDateField}
        options={[['any', t('Any day')], ...WIDGET_DATE_FIELDS[source].map(each => [each, nameOf(each)] as const)]}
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
    () => createCounting(() => runAnalytics({ query_json: asked, timeZone }), kindsOf(asked.entity)),
    [asked, timeZone],
  )
  const { counted, error } = useSyncExternalStore(subscribe, getSnapshot)
  const groups = useWidgetGroups(query, counted)
  return (
    <section aria-label={t('Preview')} className="dash min-h-[240px]">
      {counted ? (
        // Its numbers would lead away from what somebody is making.
        <div inert>
          <WidgetResultView type={type} title={title} query={query} result={counted} groups={groups} />
        </div>
      ) : error ? (
        <UncountedWidget error={error} reload={reload} />
      ) : (
        <Skeleton className="h-[220px]" />
      )}
    </section>
  )
}
