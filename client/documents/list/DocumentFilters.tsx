import { type SubmitEvent, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { RiridaFilter } from '#client/ui/icons/RiridaFilter.ts'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { mentions } from '#common/core/words.ts'
import { DOCUMENT_PRIORITIES, LONGEST_TAG } from '#common/documents/details.ts'
import {
  countFilters,
  DOCUMENT_KINDS,
  type DocumentFilterState,
  DUE_DATES,
  EMPTY_DOCUMENT_FILTERS,
} from '#common/documents/documentFilters.ts'
import { driveProviderName } from '#common/documents/drives.ts'

interface DocumentFiltersProps {
  value: DocumentFilterState
  onChange: (value: DocumentFilterState) => void
  /** Those that the listing knows. */
  tags: readonly string[]
}

const MOST_PROPOSED = 12
const sources = ['upload', 'link', 'google', 'onedrive', 'dropbox', 'box', 'nextcloud', 'webdav', 's3']
/** A menu has no entry for an empty text. */
const ALL = 'all'

/** Narrows a listing. */
export function DocumentFilters({ value, onChange, tags }: DocumentFiltersProps) {
  const t = useText()
  const { language } = useLanguage()
  const count = countFilters(value)
  const set = (key: keyof DocumentFilterState) => (next: string) =>
    onChange({ ...value, [key]: next === ALL ? '' : next })
  const choice = (key: keyof DocumentFilterState, label: string, options: (readonly [string, string])[]) => (
    <ChoiceField label={label} value={value[key] || ALL} onChange={set(key)} options={[[ALL, t('All')], ...options]} />
  )
  const wordsOf = (table: typeof DUE_DATES) =>
    Object.entries(table).map(([key, words]) => [key, pickLanguageText(language, ...words)] as const)
  return (
    <Popover>
      <PopoverTrigger>
        <Chip aria-label={t('Filters')} aria-pressed={count > 0}>
          <RiridaFilter size={14} />
          <span className="max-md:hidden">{t('Filters')}</span>
          {count > 0 && (
            <>
              {' '}
              (<BadgeNumber>{count}</BadgeNumber>)
            </>
          )}
        </Chip>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Document filters')} className="document-filters">
        <header>
          <h3>{t('Find documents')}</h3>
          <Button variant="link" disabled={!count} onClick={() => onChange({ ...EMPTY_DOCUMENT_FILTERS })}>
            {t('Clear filters')}
          </Button>
        </header>
        <TagFilter key={value.tag} value={value.tag} tags={tags} onChange={set('tag')} />
        {choice(
          'priority',
          t('Priority'),
          DOCUMENT_PRIORITIES.map(each => [
            each.value,
            pickLanguageText(language, each.label, each.labelFa, each.labelTr),
          ]),
        )}
        {choice('kind', t('Item type'), wordsOf(DOCUMENT_KINDS))}
        {choice(
          'provider',
          t('Source'),
          sources.map(id => [id, driveProviderName(id, language)]),
        )}
        {choice('due', t('Due date'), wordsOf(DUE_DATES))}
      </PopoverContent>
    </Popover>
  )
}

function TagFilter({
  value,
  tags,
  onChange,
}: {
  value: string
  tags: readonly string[]
  onChange: (tag: string) => void
}) {
  const t = useText()
  const [typed, setTyped] = useState(value)
  const proposed = tags.filter(tag => mentions([tag], typed)).slice(0, MOST_PROPOSED)
  function apply(event: SubmitEvent) {
    event.preventDefault()
    onChange(typed.trim())
  }
  return (
    <form onSubmit={apply}>
      <div className="flex gap-sm">
        <Input
          aria-label={t('Tag')}
          placeholder={t('Exact tag name')}
          maxLength={LONGEST_TAG}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
        <Button variant="secondary">{t('Apply')}</Button>
      </div>
      {proposed.length > 0 && (
        <div className="mt-sm flex flex-wrap gap-xs">
          {proposed.map(tag => (
            <button key={tag} type="button" className="document-chip" onClick={() => onChange(tag)}>
              <bdi className="block truncate">{tag}</bdi>
            </button>
          ))}
        </div>
      )}
    </form>
  )
}
