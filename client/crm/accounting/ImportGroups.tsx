import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { ImportPreview } from '#common/crm/accounting/functions.ts'

/** What changes nothing is folded. */
const open = ['CONFLICT', 'NEW', 'UPDATE']

/** What a file would do, by what its rows have in common. */
export function ImportGroups({ preview: { groups, unknownStatuses } }: { preview: ImportPreview }) {
  const t = useText()
  const { classifications, reasons } = useAccountingWords()
  const { decimal } = useCrmFormatters()
  return (
    <div className="accounting-groups">
      {groups.map(({ classification, count, rows }) => (
        <details key={classification} open={open.includes(classification)}>
          <summary className={classification === 'CONFLICT' ? 'text-danger' : undefined}>
            {classifications[classification]} <span className="text-muted">{decimal(String(count))}</span>
          </summary>
          <ul>
            {rows.map(({ line, reason, name, label, status, outstanding, known, ...unit }) => (
              <li key={line}>
                <span className="text-muted">{decimal(String(line))}</span>
                <span>
                  <bdi>{name}</bdi> {label && <bdi className="text-muted">{label}</bdi>}
                </span>
                <span className="text-muted">{reason ? reasons[reason] : <bdi>{status}</bdi>}</span>
                <span>
                  {known && (
                    <span className="text-muted">
                      {t('Stored')} <AccountingAmount amount={known} {...unit} /> ·{' '}
                    </span>
                  )}
                  <AccountingAmount amount={outstanding} {...unit} />
                </span>
              </li>
            ))}
          </ul>
          {count > rows.length && <p className="text-muted">{t('Other rows: {0}', count - rows.length)}</p>}
        </details>
      ))}
      {unknownStatuses > 0 && (
        <Notice>
          {t(
            'Invoices with an unknown status: {0}. What is left to pay counts as owed, but not towards sales targets.',
            unknownStatuses,
          )}
        </Notice>
      )}
    </div>
  )
}
