import { useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { ApprovalReasons } from '#client/crm/commercial/approval/ApprovalReasons.tsx'
import { useText } from '#client/crm/commercial/approval/copy.ts'
import {
  issueQuotation,
  noteQuoteAnswer,
  requestApproval,
  reserveNumber,
  voidNumber,
} from '#client/crm/commercial/approval/data.ts'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Readiness } from '#common/crm/commercial/approval/functions.ts'

export type QuoteGovernanceAction = 'issue' | 'request' | 'reserve' | 'accept' | 'decline' | 'void'

interface QuoteGovernanceActionDialogProps {
  action: QuoteGovernanceAction
  title: string
  record: RecordOf<'CrmRecord'>
  readiness: Readiness
  onClose: () => void
}

/** One step of a quotation, about the version that the person has before them. */
export function QuoteGovernanceActionDialog(props: QuoteGovernanceActionDialogProps) {
  const { action, title, record, readiness, onClose } = props
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { id: record_id, amount, currency, valid_until } = record
  const { currentVersion: version, approval, numbering } = readiness
  const request = useRequest(action === 'request' ? 'CRM_QUOTE_APPROVAL' : 'CRM_QUOTE_ISSUE', record_id)
  const [words, setWords] = useState('')
  const [series, setSeries] = useState(numbering.series.length === 1 ? numbering.series[0]!.id : '')
  const [isReviewed, setIsReviewed] = useReview(version, approval.reasons, valid_until)
  const isNumbered = action === 'reserve' || (action === 'issue' && numbering.required)
  const isWritten = action === 'accept' || action === 'decline' || action === 'void'
  const about = { record_id, version }

  function save() {
    const numbered = { ...about, ...(isNumbered && { series_id: series }) }
    const evidence = words.trim()
    if (action === 'issue') return request.send(issueQuotation, numbered, record.title)
    if (action === 'reserve') return request.send(reserveNumber, numbered, record.title)
    if (action === 'request') return request.send(requestApproval, about, record.title)
    if (action === 'void') return request.send(voidNumber, { ...about, reason: evidence }, record.title)
    const status = action === 'accept' ? ('ACCEPTED' as const) : ('DECLINED' as const)
    return request.send(noteQuoteAnswer, { ...about, status, evidence }, record.title)
  }
  return (
    <FormDialog
      title={title}
      saveLabel={title}
      tone={action === 'void' ? 'danger' : undefined}
      canSave={(isWritten ? !!words.trim() : isReviewed) && (!isNumbered || !!series)}
      request={request}
      save={save}
      onClose={onClose}
    >
      <p>
        <bdi>{record.title}</bdi> · <CrmAmount amount={amount} currency={currency} />
        {valid_until && (
          <>
            {' '}
            · {t('Valid through')} <CrmTime value={valid_until} dateOnly />
          </>
        )}
      </p>
      {action === 'request' && <ApprovalReasons reasons={approval.reasons} currency={currency} />}
      {action === 'void' && <p className="text-muted">{t('It holds no longer, and nobody gets its number again.')}</p>}
      {action === 'issue' && numbering.number && (
        <p>
          {t('Official number')}: <bdi dir="ltr">{numbering.number}</bdi>
        </p>
      )}
      {action === 'issue' && !numbering.number && !numbering.required && (
        <Notice
          action={
            numbering.canAddSeries && (
              <Link className="font-medium text-primary" to={createPageUrl('OfficeAutomation', { tab: 'numbering' })}>
                {t('Open Numbering')}
              </Link>
            )
          }
        >
          {t('It gets no official number: there is no series for quotations under Office > Numbering.')}
        </Notice>
      )}
      {isNumbered && (
        <ChoiceField
          label={t('Series of the official number')}
          placeholder={t('Choose a series')}
          value={series}
          onChange={setSeries}
          options={numbering.series.map(({ id, name, prefix }) => [id, `${name} (${prefix})`] as const)}
        />
      )}
      {isWritten ? (
        <FormField
          label={action === 'void' ? t('Reason') : t('Evidence')}
          hint={action === 'void' ? undefined : t('Such as a signed letter or an email, and where it is kept')}
        >
          <Textarea
            dir="auto"
            rows={3}
            maxLength={2000}
            value={words}
            onChange={event => setWords(event.target.value)}
          />
        </FormField>
      ) : (
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {t('I have checked version {0} with its prices and terms.', decimal(String(version)))}
        </Checkbox>
      )}
    </FormDialog>
  )
}
