import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useExportFields } from '#client/crm/exports/shared/useExportFields.ts'
import { CheckList } from '#client/crm/foundation/shared/CheckList.tsx'
import { useText } from '#client/crm/reports/copy.ts'
import { listReportRecipients, saveReportJob } from '#client/crm/reports/data.ts'
import { useReportWords } from '#client/crm/reports/useReportWords.ts'
import { WholeNumberInput } from '#client/ui/editors/WholeNumberInput.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  MOST_REPORT_RECIPIENTS,
  REPORT_FREQUENCIES,
  REPORT_SOURCES,
  type ReportSource,
} from '#common/crm/reports/records.ts'

interface ReportJobEditorProps {
  source: ReportSource
  /** Which customers, to begin with. */
  segment?: string
  /** Without it, a new one is ordered. */
  job?: RecordOf<'CrmReportJob'>
  onClose: () => void
}

const ALL = 'ALL'

/** Orders files for several people, or changes what is to come. */
export function ReportJobEditor({ source: first, segment, job, onClose }: ReportJobEditorProps) {
  const t = useText()
  const { user } = useAuth()
  const { sourceName, frequencies } = useReportWords()
  const request = useRequest('REPORT_JOB', job?.id)
  const [source, setSource] = useState(first)
  const [part, setPart] = useState(job?.segment_id ?? job?.view_id ?? segment ?? ALL)
  const [columns, setColumns] = useState(job?.columns ?? undefined)
  const [recipients, setRecipients] = useState<readonly string[]>(job?.recipient_emails ?? (user ? [user.email] : []))
  const [frequency, setFrequency] = useState(job?.frequency ?? 'ONCE')
  const [hour, setHour] = useState<number | null>(job?.delivery_hour ?? 8)
  const isOfCustomers = source === 'CUSTOMERS'
  const segments = useRecords('CrmSegment', isOfCustomers ? { sort: 'name', limit: 500 } : null)
  const views = useRecords('CrmSavedView', isOfCustomers ? null : { query: { kind: source }, sort: 'name', limit: 500 })
  const parts: readonly { id: string; name: string }[] = isOfCustomers ? segments.records : views.records
  const fields = useExportFields(source)
  const chosen = columns ?? fields.map(({ id }) => id)
  const { members } = useMemberDirectory()
  const { answer: exporters = [], error, reload } = useAnswer(() => listReportRecipients({}))
  const [isReviewed, setIsReviewed] = useReview(source, part, chosen, recipients, frequency)

  function changeSource(next: ReportSource) {
    setSource(next)
    setPart(ALL)
    setColumns(undefined)
  }
  async function save() {
    const of = part === ALL ? null : part
    const saved = await request.send(
      saveReportJob,
      {
        ...(job && { job_id: job.id, revision: job.record_revision }),
        source,
        segment_id: isOfCustomers ? of : null,
        view_id: isOfCustomers ? null : of,
        columns: fields.every(({ id }) => chosen.includes(id)) ? null : chosen,
        recipient_emails: [...recipients],
        frequency,
        delivery_hour: hour ?? 8,
      },
      sourceName(source),
    )
    if (saved.frequency === 'ONCE') toast({ title: t('The report is being made. We tell you when it is ready.') })
  }
  return (
    <FormDialog
      title={job ? t('Change report') : t('New report')}
      description={t('Each person’s file holds only what they may see. It is not sent by email.')}
      saveLabel={frequency === 'ONCE' ? t('Make report') : t('Schedule report')}
      canSave={isReviewed && recipients.length > 0 && chosen.length > 0}
      save={save}
      request={request}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Report source')}
        value={source}
        onChange={changeSource}
        options={REPORT_SOURCES.map(each => [each, sourceName(each)])}
      />
      {(parts.length > 0 || part !== ALL) && (
        <ChoiceField
          label={isOfCustomers ? t('Customer segment') : t('Saved view')}
          value={part}
          onChange={setPart}
          options={[[ALL, t('All')], ...parts.map(({ id, name }) => [id, name] as const)]}
        />
      )}
      <CheckList
        label={t('Columns')}
        options={fields}
        chosen={chosen}
        onChange={ids => setColumns(fields.flatMap(({ id }) => (ids.includes(id) ? id : [])))}
      />
      <FormField label={t('Recipients')} hint={t('Colleagues who may export data from the CRM.')}>
        <PeopleMultiPicker
          fitTrigger
          showSelectedNames
          maxSelected={MOST_REPORT_RECIPIENTS}
          members={members.filter(({ email }) => exporters.includes(email) || recipients.includes(email))}
          selectedEmails={recipients}
          ariaLabel={t('Recipients')}
          onClear={() => setRecipients([])}
          onToggle={(email, isSelected) =>
            setRecipients(before => [...before.filter(each => each !== email), ...(isSelected ? [email] : [])])
          }
        />
      </FormField>
      <ErrorNotice error={error} onRetry={reload} />
      <ChoiceField
        label={t('Frequency')}
        value={frequency}
        onChange={setFrequency}
        options={REPORT_FREQUENCIES.flatMap(each =>
          each === 'ONCE' && job ? [] : [[each, frequencies[each]] as const],
        )}
      />
      {frequency !== 'ONCE' && (
        <FormField label={t('Hour')}>
          <WholeNumberInput isField max={23} value={hour} onChange={setHour} />
        </FormField>
      )}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I have checked what leaves the CRM, and who gets it')}
      </Checkbox>
    </FormDialog>
  )
}
