import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { scopes as readScopes } from '#client/crm/accounting/data.ts'
import { ReferenceRow } from '#client/crm/accounting/ReferenceRow.tsx'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { type AccountingResourceType, RESOURCE_TYPES } from '#common/crm/accounting/records.ts'

const ALL = '*'
const drawRow = (resource: RecordOf<'CrmAccountingResource'>) => <ReferenceRow key={resource.id} resource={resource} />

/** All that one accounting system has told of, as it stands now. */
export function OriginalReferencesSection({ connection }: { connection?: RecordOf<'CrmAccountingConnection'> }) {
  const t = useText()
  const { types } = useAccountingWords()
  const [typed, setTyped] = useState('')
  const [type, setType] = useState(ALL)
  const [scope, setScope] = useState(ALL)
  const { answer: scopes = [] } = useAnswer(
    async () => (connection ? readScopes({ connection_id: connection.id }) : []),
    undefined,
    connection?.id,
  )
  const text = useSettled(typed.trim(), 250) || undefined
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords(
    'CrmAccountingResource',
    connection && {
      query: {
        connection_id: connection.id,
        ...(type !== ALL && { resourceType: type as AccountingResourceType }),
        ...(scope !== ALL && { sourceScope: scope }),
      },
      text,
      // Of what there is little among many invoices, the database looks for all at once.
      sort: type === ALL || type === 'INVOICE' ? '-created_date' : '-asOf',
      limit: 50,
    },
  )
  if (!connection)
    return <AppEmptyState title={t('Choose an accounting connection to read its original references.')} />
  const isNarrowed = !!text || type !== ALL || scope !== ALL
  return (
    <div className="grid gap-md">
      <p className="text-muted">
        {t(
          'Status and exact amounts are source observations. Review currency, amount unit and times before using them.',
        )}
      </p>
      <div className="flex flex-wrap items-center gap-sm">
        <div className="w-[260px] max-md:w-full">
          <RiridaSearchInput
            aria-label={t('Find original reference')}
            placeholder={t('Find original reference')}
            maxLength={120}
            value={typed}
            onChange={event => setTyped(event.target.value)}
          />
        </div>
        <Select value={type} onValueChange={setType}>
          <SelectTrigger aria-label={t('Reference type')} className="w-auto">
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value={ALL}>{t('All permitted types')}</SelectItem>
            {RESOURCE_TYPES.map(each => (
              <SelectItem key={each} value={each}>
                {types[each]}
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        {scopes.length > 1 && (
          <Select value={scope} onValueChange={setScope}>
            <SelectTrigger aria-label={t('Source scope')} className="w-auto">
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              <SelectItem value={ALL}>{t('All permitted source scopes')}</SelectItem>
              {scopes.map(each => (
                <SelectItem key={each} value={each}>
                  <bdi>{each}</bdi>
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
        )}
      </div>
      {records.length ? (
        <RowTable tracks="minmax(0, 2fr) minmax(0, 2fr) minmax(0, 1fr) minmax(0, 1.4fr) minmax(0, 1.4fr)">
          <LongList as="ul" rows={records} rowHeight="var(--table-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
            {drawRow}
          </LongList>
        </RowTable>
      ) : isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <AppEmptyState
          title={t('No currently accessible original references match.')}
          description={
            !isNarrowed && t('They come in from a file under “Reviewed imports”, or from the system itself.')
          }
        />
      )}
    </div>
  )
}
