import '#client/office/organization/Numbering.css'
import { useRef, useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/organization/copy.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { OfficialNumber } from '#client/office/shared/OfficialNumber.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import {
  type HistoricalReferenceRow,
  type ImportReview,
  MAX_HISTORICAL_ROWS,
} from '#common/office/historicalReferences.ts'
import type { SeriesChoice } from '#common/office/registration.ts'

const MAX_BYTES = 200_000

const sample: HistoricalReferenceRow = {
  entity: 'Task',
  record_id: '…',
  series_id: '…',
  number: 'SAL-OUT-1405-1000',
  counter: '1000',
  issued_at: '2026-09-01T09:00:00+03:30',
  provenance: 'Original register, page 12',
}

const fields = Object.keys(sample) as (keyof HistoricalReferenceRow)[]

/** A row with all of its fields as texts: some write counters as numbers. */
const completeRow = (row: unknown) =>
  Object.fromEntries(
    fields.map(field => [field, String((Object(row) as Record<string, string | number>)[field] ?? '').trim()]),
  ) as unknown as HistoricalReferenceRow

interface HistoricalReferenceImportProps {
  workspaceId: string
  /** Those to which the numbers can belong. */
  series: readonly SeriesChoice[]
  /** Is waited for after an import. */
  onComplete: () => unknown
}

/** Brings numbers into the register that are older than it. The server reviews them first. */
export function HistoricalReferenceImport({ workspaceId, series, onComplete }: HistoricalReferenceImportProps) {
  const t = useText()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const [file, setFile] = useState<{ name: string; rows: HistoricalReferenceRow[] }>()
  const [reason, setReason] = useState('')
  const [review, setReview] = useState<ImportReview>()
  const request = useRequest('REFERENCE_IMPORT')
  const [problem, setProblem] = useState('')
  const input = useRef<HTMLInputElement>(null)

  function forget() {
    setReview(undefined)
    setProblem('')
  }

  async function choose(chosen: File | undefined) {
    forget()
    setFile(undefined)
    if (!chosen) return
    if (chosen.size > MAX_BYTES) return setProblem(t('Maximum file size: 200 KB'))
    try {
      const rows: unknown = JSON.parse(await chosen.text())
      if (!Array.isArray(rows) || !rows.length || rows.length > MAX_HISTORICAL_ROWS)
        return setProblem(t('Choose a JSON array with 1–25 rows'))
      const complete = rows.map(completeRow)
      const gap = complete.flatMap((row, at) =>
        fields.flatMap(field => (row[field] ? [] : [[at + 1, field] as const])),
      )[0]
      if (gap) return setProblem(t('Row {0} lacks “{1}”.', ...gap))
      setFile({ name: chosen.name, rows: complete })
    } catch (error) {
      setProblem((error as Error).message)
    }
  }

  /** Answers false as long as somebody has to look at the review. */
  async function goOn({ rows }: NonNullable<typeof file>) {
    const batch = { workspace_id: workspaceId, rows, reason }
    if (!review?.valid) {
      setReview(await organizationApi.importHistorical({ ...batch, apply: false, __fresh: true }))
      return false
    }
    await request.send(organizationApi.importHistorical, { ...batch, apply: true, review: review.review }, file?.name)
    setFile(undefined)
    setReason('')
    forget()
    toast({ title: t('Historical references imported') })
    await onComplete()
  }

  return (
    <>
      <Button variant="outline" onClick={() => setIsOpen(true)}>
        {t('Import historical references')}
      </Button>
      {isOpen && (
        <FormDialog
          title={t('Review historical references')}
          description={t(
            'Bring existing references into the register with their original dates and source evidence. Review each batch before importing.',
          )}
          saveLabel={review?.valid ? t('Approve and import') : t('Review file')}
          canSave={!!file && !!reason.trim()}
          save={() => goOn(file!)}
          request={request}
          onClose={() => setIsOpen(false)}
          className="md:w-[560px]"
        >
          <div>
            <p className="rd-hint m-0">
              {t(
                'Upload a JSON array with up to 25 rows. Each record must already exist in this company, and its number must match the selected series.',
              )}
            </p>
            <pre dir="ltr" className="historical-sample">
              {JSON.stringify([sample], null, 2)}
            </pre>
            <p className="rd-hint">{t('“record_id” is the id or the code of a task, and “series_id” one of these:')}</p>
            <ul className="rd-hint m-0 flex-col">
              {series.map(({ id, name }) => (
                <li key={id}>
                  <OfficialNumber>{id}</OfficialNumber> <bdi>{name}</bdi>
                </li>
              ))}
            </ul>
          </div>
          <div>
            <input
              ref={input}
              type="file"
              accept="application/json,.json"
              aria-label={t('Historical reference file')}
              hidden
              onChange={event => {
                void choose(event.target.files?.[0])
                event.target.value = '' // the same file may have been mended
              }}
            />
            <Button type="button" variant="outline" onClick={() => input.current?.click()}>
              {t('Historical reference file')}
            </Button>
            {file && (
              <p className="mt-sm">
                <bdi>{file.name}</bdi> · {formatNumber(file.rows.length, language)}
              </p>
            )}
          </div>
          <FormField label={t('Authorization reason')}>
            <Textarea
              required
              dir="auto"
              rows={2}
              maxLength={2000}
              value={reason}
              onChange={event => {
                setReason(event.target.value)
                setReview(undefined)
              }}
            />
          </FormField>
          {review && (
            <Notice tone={review.valid ? 'success' : 'warning'}>
              <strong>{review.valid ? t('Ready for your approval') : t('Resolve these issues')}</strong>
              {review.errors.map(({ row, message, translations = [] }) => (
                <p key={`${row} ${message}`}>
                  {formatNumber(row, language)}: {pickLanguageText(language, message, ...translations)}
                </p>
              ))}
              {review.rows.map(({ number }, at) => (
                <p key={at}>
                  <OfficialNumber>{number}</OfficialNumber>
                </p>
              ))}
            </Notice>
          )}
          {problem && <Notice tone="danger">{problem}</Notice>}
        </FormDialog>
      )}
    </>
  )
}
