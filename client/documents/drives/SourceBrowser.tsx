import { type ReactNode, useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/documents/drives/copy.ts'
import { addDriveFile, browseDrive, importDriveFolder } from '#client/documents/drives/data.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { foldLetters } from '#common/core/words.ts'
import type { DocumentSourceEntry } from '#common/documents/drives/functions.ts'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'

interface SourceBrowserProps {
  source: RecordOf<'DocumentConnection'>
  destination?: string
  onOpenFolder: (id: string) => void
  onLeave: () => void
}

type Step = Pick<DocumentSourceEntry, 'id' | 'name'>

/** What lies on a drive, folder by folder. */
export function SourceBrowser({ source, destination, onOpenFolder, onLeave }: SourceBrowserProps) {
  const t = useText()
  const [path, setPath] = useState<readonly Step[]>([])
  /** Destinations with what was put into them. */
  const [added, setAdded] = useState<ReadonlySet<string>>(new Set())
  const [busy, setBusy] = useState('')
  const { id: connection_id, name: sourceName } = source

  async function add({ id, name, kind }: DocumentSourceEntry) {
    if (!destination || busy) return
    setBusy(id)
    const asked = { connection_id, path: id, parent_id: destination }
    await attempt(
      async () => {
        const isFolder = kind === 'FOLDER'
        const folder = isFolder
          ? (await importDriveFolder({ ...asked, name })).document_folder_id
          : ((await addDriveFile(asked)).folder_id ?? destination)
        setAdded(now => new Set([...now, `${destination} ${id}`]))
        onOpenFolder(folder)
      },
      {
        failed: t('“{0}” was not added', name),
        done: t(kind === 'FOLDER' ? 'Adding folder and all its contents' : 'File added'),
      },
    )
    setBusy('')
  }

  const step = (at: number, label: string) => (
    <button key={at} type="button" disabled={at === path.length} onClick={() => setPath(path.slice(0, at))}>
      <bdi>{label}</bdi>
    </button>
  )
  return (
    <section className="drive-browser" aria-label={sourceName}>
      <nav className="drive-path">
        <button type="button" onClick={onLeave}>
          {t('All sources')}
        </button>
        {step(0, sourceName)}
        {path.map(({ name }, at) => step(at + 1, name))}
      </nav>
      <SourceFolder
        key={path.at(-1)?.id ?? ''}
        connection={connection_id}
        path={path.at(-1)?.id}
        onOpen={entry => setPath([...path, entry])}
        drawAction={({ folder_id, ...entry }) => {
          if (folder_id)
            return (
              <Button variant="ghost" size="sm" onClick={() => onOpenFolder(folder_id)}>
                {t('Open folder')}
              </Button>
            )
          const isAdded = added.has(`${destination} ${entry.id}`)
          return (
            <Button
              variant="secondary"
              size="sm"
              busy={busy === entry.id}
              disabled={!destination || !!busy || isAdded}
              onClick={() => void add(entry)}
            >
              {t(isAdded ? 'Added' : entry.kind === 'FOLDER' ? 'Add with contents' : 'Add')}
            </Button>
          )
        }}
      />
    </section>
  )
}

interface SourceFolderProps {
  connection: string
  path?: string
  onOpen: (entry: DocumentSourceEntry) => void
  drawAction: (entry: DocumentSourceEntry) => ReactNode
}

function SourceFolder({ connection, path, onOpen, drawAction }: SourceFolderProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, isLoading, reload } = useAnswer(() => browseDrive({ connection_id: connection, path }))
  const [wanted, setWanted] = useState('')
  if (!answer || isLoading) return <UnreadRecords error={isLoading ? null : (error as Error)} reload={reload} />
  const { items, isPartial } = answer
  const compare = new Intl.Collator(language, { numeric: true }).compare
  const fits = ({ name }: DocumentSourceEntry) => foldLetters(name).includes(foldLetters(wanted.trim()))
  const shown = items
    .filter(fits)
    .toSorted((one, other) => other.kind.localeCompare(one.kind) || compare(one.name, other.name))
  if (!items.length) return <AppEmptyState title={t('This folder is empty')} />
  return (
    <>
      {items.length > 10 && (
        <RiridaSearchInput
          aria-label={t('Find in this folder')}
          placeholder={t('Find in this folder')}
          value={wanted}
          onChange={({ target }) => setWanted(target.value)}
        />
      )}
      {isPartial && <Notice>{t('Only the first {0} items show.', formatNumber(items.length, language))}</Notice>}
      {!shown.length && <AppEmptyState title={t('Nothing here is called so')} />}
      <LongList as="ul" rows={shown}>
        {entry => (
          <li key={entry.id} className="drive-entry">
            <button type="button" disabled={entry.kind === 'FILE'} onClick={() => onOpen(entry)}>
              <DocumentItemIcon item={entry} />
              <bdi>{entry.name}</bdi>
              {entry.kind === 'FOLDER' && <RiridaChevronRight size={14} aria-hidden className="rtl:-scale-x-100" />}
            </button>
            <small>{entry.kind === 'FILE' && formatDocumentSize(entry.size, language)}</small>
            {drawAction(entry)}
          </li>
        )}
      </LongList>
    </>
  )
}
