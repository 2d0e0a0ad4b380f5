/*
 * Lets people connect files that exist already to new work. The chosen ones are kept by the
 * parent; this field lists them, takes single ones out and adds others through a search in a
 * popover. The search asks for docs and library entries separately and shows both as one list, the
 * most recently updated first.
 */
import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/records/work/copy.ts'
import type { ChosenFile } from '#client/crm/records/work/typedWork.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CloseGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { crmErrorMessage } from '#client/ui/requests/crmErrorMessage.ts'

interface FilesFieldProps {
  hint: string
  /**
   * Belongs to the parent. Adding and removing build a new array and never change this one.
   */
  files: readonly ChosenFile[]
  /**
   * Gets the whole new list, not just what was added or removed.
   */
  onChange: (files: ChosenFile[]) => void
}

/**
 * A Doc has an icon of its own; for a library file, the icon is chosen with the help of its name.
 */
const FileIcon = ({ file: { entity, name } }: { file: ChosenFile }) =>
  entity === 'Doc' ? <RiridaDocs size={16} aria-hidden /> : <DocumentItemIcon item={{ kind: 'FILE', name }} />

/** Documents, and files of the libraries, that belong to new work. */
export function FilesField({ hint, files, onChange }: FilesFieldProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <fieldset className="md:col-span-2">
      <legend className="rd-label">{t('Existing files')}</legend>
      <p className="text-muted">{hint}</p>
      <ul>
        {files.map(file => (
          <li key={file.id} className="flex min-h-row items-center gap-sm">
            <FileIcon file={file} />
            <bdi className="truncate">{file.name}</bdi>
            <RiridaIconButton
              className="ms-auto"
              label={t('Remove {0}', file.name)}
              onClick={() => onChange(files.filter(({ id }) => id !== file.id))}
            >
              <CloseGlyph />
            </RiridaIconButton>
          </li>
        ))}
      </ul>
      <Popover open={isOpen} onOpenChange={setIsOpen}>
        <PopoverTrigger>
          <Button type="button" variant="secondary" size="sm" className="mt-sm">
            <RiridaPlus size={16} />
            {t('Choose a file')}
          </Button>
        </PopoverTrigger>
        <PopoverContent aria-label={t('Choose a file')}>
          <FileSearch
            leaveOut={files}
            onChoose={file => {
              // One choice closes the popover, so several files mean opening it several times.
              // Each is added at the end.
              setIsOpen(false)
              onChange([...files, file])
            }}
          />
        </PopoverContent>
      </Popover>
    </fieldset>
  )
}

/**
 * Finds files that are not among the chosen ones. Those are left out by id, so no file can be
 * added twice from here.
 */
function FileSearch({ leaveOut, onChoose }: { leaveOut: readonly ChosenFile[]; onChoose: (file: ChosenFile) => void }) {
  const t = useText()
  const [query, setQuery] = useState('')
  // Blanks around the words do not count as another search. The limit holds for each of the two
  // searches, so together they can begin with up to 80 files.
  const search = { text: useSettled(query.trim()), sort: '-updated_date', limit: 40 } as const
  const docs = useRecords('Doc', { ...search, projection: 'doc_list' })
  const entries = useRecords('DocumentEntry', { ...search, projection: 'document_list' })
  // An error of either search takes the place of the text for an empty list, and before "No files
  // found" is said, both must be done loading.
  const error = docs.error ?? entries.error
  const isLoading = docs.isLoading || entries.isLoading
  // Brings both to one shape: the title of a Doc becomes its name, and entity keeps apart what the
  // id belongs to. The date is there for sorting only and is dropped when a file is chosen.
  const found = [
    ...docs.records.map(({ id, title, updated_date }) => ({ entity: 'Doc' as const, id, name: title, updated_date })),
    ...entries.records.map(({ id, name, updated_date }) => ({
      entity: 'DocumentEntry' as const,
      id,
      name,
      updated_date,
    })),
  ]
  // Each search comes sorted, but joined they are not, so the dates are compared once more. Near
  // the end both load more, as the next file by date can come from either.
  return (
    <SearchList
      label={t('Choose a file')}
      placeholder={t('Search files and documents')}
      query={query}
      onQueryChange={typed => setQuery(typed.slice(0, 120))}
      options={found
        .filter(({ id }) => !leaveOut.some(each => each.id === id))
        .toSorted((one, other) => other.updated_date.localeCompare(one.updated_date))}
      keyOf={({ id }) => id}
      onNearEnd={() => [docs, entries].forEach(({ loadMore }) => loadMore())}
      onChoose={({ entity, id, name }) => onChoose({ entity, id, name })}
      empty={error ? crmErrorMessage(error) : isLoading ? t('Loading…') : t('No files found')}
    >
      {file => (
        <>
          <FileIcon file={file} />
          <bdi className="truncate">{file.name}</bdi>
        </>
      )}
    </SearchList>
  )
}
