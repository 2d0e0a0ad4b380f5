import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useText } from '#client/crm/exports/copy.ts'
import { downloadExport, previewExport } from '#client/crm/exports/data.ts'
import type { ExportReview } from '#client/crm/exports/openExportReview.ts'
import { useExportFields } from '#client/crm/exports/shared/useExportFields.ts'
import { CheckList } from '#client/crm/foundation/shared/CheckList.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { useReview } from '#client/ui/requests/useReview.ts'
import { MOST_EXPORTED } from '#common/crm/exports/records.ts'

/** What a file will hold: somebody looks at that, and then gets it. */
export default function ExportReviewDialog({
  definition,
  filterSummary,
  onClose,
}: ExportReview & { onClose: () => void }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { language } = useLanguage()
  const timeZone = useTimeZone()
  const request = useRequest('CRM_EXPORT')
  const fields = useExportFields(definition.source)
  const [left, setLeft] = useState<readonly string[]>([])
  const columns = fields.flatMap(({ id }) => (left.includes(id) ? [] : id))
  const { answer: preview, error, reload } = useAnswer(() => previewExport(definition))
  const [isReviewed, setIsReviewed] = useReview(preview?.reviewHash, columns)
  const [isLost, setIsLost] = useState(false)
  const [form, setForm] = useState<'TABLE' | 'SNAPSHOT'>('TABLE')
  const isTooLong = !!preview && preview.rowCount > MOST_EXPORTED
  const canSave = !!preview?.complete && !isTooLong && isReviewed && columns.length > 0

  async function save() {
    setIsLost(false)
    const { reviewHash, newest: until } = preview!
    const input = { ...definition, isSnapshot: form === 'SNAPSHOT', columns, until, reviewHash, language, timeZone }
    try {
      const { text, filename } = await request.send(downloadExport, input)
      if (text === undefined) {
        // Its answer got lost on the way, and the server has kept nothing of the file.
        setIsLost(true)
        setIsReviewed(false)
        return false
      }
      await downloadBlob(new Blob([text], { type: 'text/csv;charset=utf-8' }), filename)
    } catch (problem) {
      reload() // the rows may be others by now
      throw problem
    }
    toast({ title: t('The file was handed to your browser.') })
    return true
  }
  return (
    <FormDialog
      title={t('Export CSV')}
      saveLabel={t('Download CSV')}
      canSave={canSave}
      save={save}
      request={request}
      onClose={onClose}
    >
      <dl className="grid grid-cols-[auto_1fr] gap-x-lg gap-y-xs">
        {filterSummary.map(({ label, value }) => (
          <div key={label} className="contents">
            <dt className="text-muted">{label}</dt>
            <dd>
              <bdi>{value}</bdi>
            </dd>
          </div>
        ))}
        <dt className="text-muted">{t('Rows')}</dt>
        <dd>
          {preview ? preview.complete ? decimal(String(preview.rowCount)) : '—' : <Skeleton className="h-lg w-3xl" />}
        </dd>
      </dl>
      <ErrorNotice error={error} onRetry={reload} />
      {preview && !preview.complete && (
        <Notice tone="warning">{t('There are too many customers. Narrow the filters.')}</Notice>
      )}
      {isTooLong &&
        (definition.source === 'PRODUCTS' ? (
          <Notice tone="warning">
            {t('A file holds {0} products at most. Narrow the filters.', decimal(String(MOST_EXPORTED)))}
          </Notice>
        ) : (
          <Notice
            action={
              <Button asChild variant="link">
                <Link
                  to={createPageUrl('CRM', {
                    section: 'report-jobs',
                    source: definition.source,
                    segment: definition.segment_id ?? undefined,
                  })}
                  onClick={onClose}
                >
                  {t('Make a report')}
                </Link>
              </Button>
            }
          >
            {definition.customers
              ? t(
                  'A file holds {0} rows at most. Narrow the filters, or make a report of a segment.',
                  decimal(String(MOST_EXPORTED)),
                )
              : t(
                  'More than {0} rows come as a report, which is made while you go on.',
                  decimal(String(MOST_EXPORTED)),
                )}
          </Notice>
        ))}
      {isLost && (
        <Notice tone="warning">
          {t(
            'Generation and auditing are confirmed. Browser delivery cannot be confirmed. Review a new export to obtain a file.',
          )}
        </Notice>
      )}
      {definition.source === 'PRODUCTS' && (
        <ChoiceField
          label={t('What it is for')}
          value={form}
          onChange={setForm}
          options={[
            ['TABLE', t('A table to read')],
            ['SNAPSHOT', t('A file for another workspace')],
          ]}
        />
      )}
      <CheckList
        label={t('Columns')}
        options={fields}
        chosen={columns}
        onChange={ids => setLeft(fields.flatMap(({ id }) => (ids.includes(id) ? [] : id)))}
        empty={t('You cannot export any of these fields.')}
      />
      <Checkbox checked={isReviewed} disabled={!preview} onCheckedChange={setIsReviewed}>
        {t('I have checked what leaves the CRM with this file')}
      </Checkbox>
    </FormDialog>
  )
}
