import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/offers/copy.ts'
import { createQuoteLink, reviewQuoteLink } from '#client/crm/offers/data.ts'
import { NotOffered } from '#client/crm/offers/NotOffered.tsx'
import { PortalQuoteReview } from '#client/crm/offers/PortalQuoteReview.tsx'
import { useLinkChoices } from '#client/crm/offers/useLinkChoices.ts'
import { InviteFirst } from '#client/crm/portal/shared/InviteFirst.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { languageNames } from '#common/core/text/language.ts'
import type { QuoteReview } from '#common/crm/offers/functions.ts'
import { INVITE_HOURS, type InviteHours } from '#common/crm/portal/lifetimes.ts'

interface QuoteLinkDialogProps {
  record: RecordOf<'CrmRecord'>
  /** Hears of the new link. Without a token, nobody can say any more what it was. */
  onMade: (made: { id?: string; token?: string }) => void
  onClose: () => void
}

/** Makes a link to one version. First it shows all that the customer will see. */
export function QuoteLinkDialog({ record, onMade, onClose }: QuoteLinkDialogProps) {
  const t = useText()
  const { decimal, instant } = useCrmFormatters()
  const record_id = record.id
  const { answer, error, reload } = useLinkChoices(record_id)
  const request = useRequest('PORTAL_QUOTE_LINK', record_id)
  const { pdfs = [], audiences = [] } = answer ?? {}
  const [chosen, setChosen] = useState({ pdf: '', principal: '' })
  const pdf_id = chosen.pdf || (pdfs[0]?.id ?? '')
  const audience =
    audiences.find(({ id }) => id === chosen.principal) ?? (audiences.length === 1 ? audiences[0] : undefined)
  const [party, setParty] = useState<string>()
  const party_name = (party ?? audience?.label ?? '').trim()
  const [file, setFile] = useState(t('Approved quotation.pdf'))
  const file_name = file.trim()
  const [hours, setHours] = useState<InviteHours>(24)
  /** What the server has shown of just this choice. Whatever changes is to be looked at again. */
  const asked = { record_id, pdf_id, principal_id: audience?.id ?? '', party_name, file_name }
  const [seen, setSeen] = useState<{ of: string; review: QuoteReview; isConfirmed?: boolean }>()
  const current = seen?.of === JSON.stringify(asked) ? seen : undefined

  async function save() {
    if (!current) {
      setSeen({ of: JSON.stringify(asked), review: await reviewQuoteLink({ ...asked, __fresh: true }) })
      return false
    }
    const { review } = current.review
    onMade((await request.send(createQuoteLink, { ...asked, hours, review }, party_name)) ?? {})
  }
  const hourNames = { 24: t('1 day'), 72: t('3 days'), 168: t('7 days') }
  return (
    <FormDialog
      title={t('Review acceptance link')}
      description={t(
        'Review the issued version, original PDF, customer account and accepting party. Acceptance is recorded on the original quotation.',
      )}
      saveLabel={current ? t('Create acceptance link') : t('Review original quotation')}
      canSave={!!pdf_id && !!audience && !!party_name && !!file_name && (!current || !!current.isConfirmed)}
      className="rd-dialog--long md:w-[640px]"
      save={save}
      request={request}
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      {answer && !answer.isOffered && <NotOffered />}
      {answer?.isOffered && !pdfs.length && (
        <Notice>{t('First save the issued version as a PDF in a task, under “Quotation PDF”.')}</Notice>
      )}
      {answer?.isOffered && !audiences.length && <InviteFirst customer_id={record.customer_id} />}
      <ChoiceField
        label={t('Original issued-version PDF')}
        placeholder={t('Choose original PDF')}
        value={pdf_id}
        onChange={pdf => setChosen({ ...chosen, pdf })}
        options={pdfs.map(({ id, version, language, template_name, created_date }) => [
          id,
          `${template_name} · ${t('Version {0}', decimal(String(version)))} · ${languageNames[language]} · ${instant(created_date)}`,
        ])}
      />
      <ChoiceField
        label={t('Joined customer account')}
        placeholder={t('Choose account')}
        value={audience?.id ?? ''}
        onChange={principal => {
          setChosen({ ...chosen, principal })
          setParty(undefined)
        }}
        options={audiences.map(({ id, label, email }) => [id, email ? `${label} · ${email}` : label])}
      />
      <FormField label={t('Accepting party name')}>
        <Input
          dir="auto"
          maxLength={120}
          value={party ?? audience?.label ?? ''}
          onChange={event => setParty(event.target.value)}
        />
      </FormField>
      <div className="grid gap-lg md:grid-cols-2">
        <FormField label={t('Customer-facing PDF filename')}>
          <Input dir="auto" maxLength={160} value={file} onChange={event => setFile(event.target.value)} />
        </FormField>
        <ChoiceField
          label={t('Link lifetime')}
          value={String(hours)}
          onChange={next => setHours(INVITE_HOURS.find(each => String(each) === next)!)}
          options={INVITE_HOURS.map(each => [String(each), hourNames[each]] as const)}
        />
      </div>
      {current && (
        <>
          <PortalQuoteReview review={current.review} />
          <Checkbox
            checked={!!current.isConfirmed}
            onCheckedChange={isConfirmed => setSeen({ ...current, isConfirmed })}
          >
            {t('I reviewed this complete version, original PDF, account and accepting party.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}
