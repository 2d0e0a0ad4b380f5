import '#client/crm/imports/imports.css'
import { useRef, useState } from 'react'
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/imports/copy.ts'
import { ImportedFile } from '#client/crm/imports/ImportedFile.tsx'
import { PhonebookMenu } from '#client/crm/imports/PhonebookMenu.tsx'
import { TemplateMenu } from '#client/crm/imports/TemplateMenu.tsx'
import { DropZone } from '#client/files/shared/DropZone.tsx'
import { RiridaFileSpreadsheet } from '#client/ui/icons/RiridaFileSpreadsheet.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** The files that have brought customers or products, and the way to bring another one. */
export default function CrmImports() {
  const t = useText()
  const { language } = useLanguage()
  const input = useRef<HTMLInputElement>(null)
  /** `source`: where the ids of a phone book come from. `turn`: whoever chooses the same file again begins anew. */
  const [chosen, setChosen] = useState<{ file: File; source?: string; turn: number }>()
  const take = (file: File, source?: string) => setChosen(before => ({ file, source, turn: (before?.turn ?? 0) + 1 }))
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmImport', {
    sort: '-created_date',
    limit: 50,
  })
  const choose = () => input.current?.click()
  const picker = (
    <input
      ref={input}
      type="file"
      hidden
      accept=".csv,.tsv,.txt,.xlsx"
      aria-label={t('File to import')}
      onChange={({ target }) => {
        const [file] = target.files ?? []
        target.value = '' // so that the same file can be chosen again
        if (file) take(file)
      }}
    />
  )
  if (chosen)
    return (
      <>
        {picker}
        <ImportedFile
          key={chosen.turn}
          file={chosen.file}
          source={chosen.source}
          onChoose={choose}
          onClose={() => setChosen(undefined)}
        />
      </>
    )
  const button = (
    <Button onClick={choose}>
      <RiridaUpload size={16} />
      {t('Choose a file')}
    </Button>
  )
  return (
    <AppPage>
      {picker}
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('imports'))}
        actions={
          <>
            <PhonebookMenu onRead={take} />
            <TemplateMenu />
            {records.length > 0 && button}
          </>
        }
      />
      <DropZone
        onFiles={async files => {
          const [file] = await files
          if (file) take(file)
        }}
      >
        {!records.length && (isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : records.length ? (
          <ul>
            {records.map(run => (
              <li key={run.id}>
                <Link className="import-file" to={createPageUrl('CRM', { section: 'imports', record: run.id })}>
                  <RiridaFileSpreadsheet size={16} aria-hidden />
                  <bdi>{run.name}</bdi>
                  <Standing run={run} />
                  <CrmTime value={run.created_date} />
                </Link>
              </li>
            ))}
          </ul>
        ) : (
          <AppEmptyState
            illustration={<EmptyListDrawing />}
            title={t('Bring your customers along')}
            description={t(
              'Choose a table from Excel or another program: CSV, TSV or XLSX. Nothing becomes a customer before you have checked it.',
            )}
            action={button}
          />
        )}
      </DropZone>
      {hasMore && (
        <Button variant="ghost" busy={isLoading} onClick={loadMore}>
          {t('More')}
        </Button>
      )}
    </AppPage>
  )
}

/** How many rows still wait for somebody. */
function Standing({ run }: { run: RecordOf<'CrmImport'> }) {
  const t = useText()
  const { status, error_count = 0, duplicate_count = 0, ready_count = 0, decided_count = 0 } = run
  const waiting = error_count + duplicate_count + ready_count
  if (status === 'READING') return <span>{t('Is being read')}</span>
  if (status === 'FAILED') return <span className="text-danger">{t('Not read')}</span>
  if (status === 'CANCELLED') return <span>{t('Cancelled')}</span>
  return <span>{waiting ? t('To review: {0}', waiting) : t('Decided: {0}', decided_count)}</span>
}
