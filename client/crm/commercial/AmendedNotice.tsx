import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { useReplacement } from '#client/crm/commercial/shared/useReplacement.ts'
import type { TypedQuote } from '#client/crm/commercial/typedLines.ts'
import { useQuoteVersion } from '#client/crm/commercial/useQuoteVersion.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { invoiceableLines, matchLines } from '#common/crm/accounting/invoices/draftLines.ts'

interface AmendedNoticeProps extends Pick<TypedQuote, 'lines' | 'charges'> {
  amended_id: string
  /** The amendment itself. Missing of a new one. */
  record_id?: string
  onChange: (amended_id: string) => void
}

/**
 * What an amendment takes the place of, and what would not be agreed any more because it is missing here. Where another one has that place by
 * now, only that can be amended.
 */
export function AmendedNotice({ amended_id, record_id, lines, charges, onChange }: AmendedNoticeProps) {
  const t = useText()
  const { record } = useRecord('CrmRecord', amended_id)
  const { shown } = useQuoteVersion(amended_id, record?.quote_version ?? 0)
  const replacement = useReplacement(record)
  const holding = replacement?.record_id
  const { record: next } = useRecord('CrmRecord', holding)
  if (replacement && (!holding || holding !== record_id))
    return (
      <Notice
        action={
          // Two quotations never amend each other.
          holding &&
          next &&
          next.amends_id !== record_id && (
            <Button type="button" variant="link" onClick={() => onChange(holding)}>
              {t('Amend that one')}
            </Button>
          )
        }
      >
        {t('The customer has accepted another quotation in place of the one that this amends.')}
      </Notice>
    )
  if (!record || shown?.record_id !== amended_id || !shown.snapshot) return null
  const agreed = invoiceableLines(shown)
  const offered = [
    ...lines.map(({ key: id, name, unit, productId }) => ({ id, name: name.trim(), unit, productId })),
    ...charges.map(({ key: id, label }) => ({ id, name: label.trim() })),
  ]
  const kept = matchLines(agreed, offered)
  const gone = agreed.filter(line => !kept.has(line)).map(({ name }) => name)
  return (
    <Notice tone={gone.length ? 'warning' : undefined}>
      {t('Once accepted, this takes the place of “{0}” as a whole.', record.official_number || record.title)}{' '}
      {gone.length > 0 && t('Then these items are no longer agreed: {0}', gone.join(', '))}
    </Notice>
  )
}
