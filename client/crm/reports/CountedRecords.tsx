import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/reports/copy.ts'
import { historicalRecords } from '#client/crm/reports/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { sectionOfRecord } from '#common/crm/records/records.ts'
import type { CountedRecord, HistoricalGroup, HistoricalQuery } from '#common/crm/reports/historical.ts'

interface CountedRecordsProps {
  query: HistoricalQuery
  group: HistoricalGroup & { title: string }
  onClose: () => void
}

const addressOf = ({ id, kind }: CountedRecord) =>
  kind === 'CUSTOMER'
    ? createPageUrl('CRM', { section: 'contacts', customer: id })
    : createPageUrl('CRM', { section: sectionOfRecord(kind), record: id })

/** What a number of a report counts. */
export function CountedRecords({ query, group: { title, ...group }, onClose }: CountedRecordsProps) {
  const t = useText()
  const first = useAnswer(() => historicalRecords({ ...query, group }))
  const [others, setOthers] = useState<NonNullable<typeof first.answer>>()
  const [problem, setProblem] = useState<unknown>()
  const [isBusy, setIsBusy] = useState(false)
  const { nextCursor } = others ?? first.answer ?? {}
  const records = [...(first.answer?.records ?? []), ...(others?.records ?? [])]
  async function loadMore() {
    setIsBusy(true)
    try {
      const next = await historicalRecords({ ...query, group, cursor: nextCursor! })
      setOthers(before => ({ ...next, records: [...(before?.records ?? []), ...next.records] }))
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
    setIsBusy(false)
  }
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader>
          <DialogTitle>{title}</DialogTitle>
        </DialogHeader>
        <ErrorNotice error={first.error} onRetry={first.reload} />
        {first.isLoading && <WaitingRows className="h-row" />}
        <ul className="mt-md">
          {records.map(record => (
            <li key={record.id}>
              <Link className="flex min-h-row items-center" to={addressOf(record)} onClick={onClose}>
                <bdi>{record.title}</bdi>
              </Link>
            </li>
          ))}
        </ul>
        <ErrorNotice error={problem} />
        {nextCursor && (
          <Button variant="secondary" className="mt-md" busy={isBusy} onClick={() => void loadMore()}>
            {t('More')}
          </Button>
        )}
      </DialogContent>
    </Dialog>
  )
}
