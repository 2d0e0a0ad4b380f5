/*
 * Lets a person search for one existing item and connect it to a record. The kind and the settled
 * text define a paged list, the person picks a row of it, and saving sends that row's id to
 * linkResource. A change of kind or text drops the choice, so the save button closes until
 * something is picked again.
 */
import { useMemo, useState, useSyncExternalStore } from 'react'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { useText } from '#client/crm/links/copy.ts'
import { linkResource, resourceChoices } from '#client/crm/links/data.ts'
import { linkedKinds } from '#client/crm/links/linkedKinds.ts'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { SearchResult } from '#common/search/results.ts'

interface ResourceLinkProps {
  record_id: string
  /** The sorts of work from which people choose. */
  kinds: readonly LinkedKind[]
  onClose: () => void
}

/** Asks which task, document or conversation belongs to a record. */
export default function ResourceLinkDialog({ record_id, kinds, onClose }: ResourceLinkProps) {
  const t = useText()
  // The list of kinds must not be empty: the first one is taken as it is, and its icon is looked
  // up during the same render.
  const [kind, setKind] = useState(kinds[0]!)
  const [text, setText] = useState('')
  const [chosen, setChosen] = useState<SearchResult>()
  // Trimmed before it settles, so “plan” and “plan ” count as the same search and keep the same
  // list.
  const wanted = useSettled(text.trim())
  // The list lives as long as record, kind and wanted text stay the same; otherwise a new one with
  // its own pages takes its place. Without the memo each render would hand another store to
  // useSyncExternalStore, which would subscribe anew each time. Blank text goes out as undefined,
  // so that it does not act as a filter.
  const choices = useMemo(
    () => findChoices({ record_id, source_entity: kind, text: wanted || undefined }),
    [record_id, kind, wanted],
  )
  const { records, isLoading, error } = useSyncExternalStore(choices.subscribe, choices.getState)
  const [, Icon] = linkedKinds[kind]
  const connect = ({ entity_id }: SearchResult) =>
    linkResource({ record_id, source_entity: kind, source_id: entity_id, linked: true })
  return (
    <FormDialog
      title={t('Connect existing work')}
      description={t('The original record stays in its application and keeps that application’s permissions.')}
      saveLabel={t('Connect record')}
      canSave={!!chosen}
      className="md:w-[480px]"
      save={() => connect(chosen!)}
      onClose={onClose}
    >
      <ChoiceField
        label={t('Application')}
        value={kind}
        onChange={next => {
          setKind(next)
          // The request takes its source_entity from the kind selected now, not from the row. A
          // row kept from the earlier kind would be sent under the wrong one.
          setChosen(undefined)
        }}
        options={kinds.map(each => [each, t(linkedKinds[each][0])])}
      />
      <ErrorNotice error={error} onRetry={choices.reload} />
      <SearchList
        label={t('Find by name or title')}
        placeholder={t('Find by name or title')}
        className="connectable"
        query={text}
        onQueryChange={typed => {
          // Holds for pasted text too: of 130 characters the first 120 stay.
          setText(typed.slice(0, 120))
          setChosen(undefined)
        }}
        options={records}
        keyOf={({ entity_id }) => entity_id}
        onNearEnd={choices.loadMore}
        isChosen={({ entity_id }) => entity_id === chosen?.entity_id}
        onChoose={setChosen}
        onKeyDown={(event, active) => {
          // Enter chooses, and once more connects.
          if (event.key !== 'Enter' || !chosen || active?.entity_id !== chosen.entity_id) return
          // Reached only when the active row is already the chosen one; an Enter on another row
          // passes through, so that the list can choose it. Unlike submit, requestSubmit raises
          // the submit event, so the dialog's own handling of the form runs.
          event.preventDefault()
          event.currentTarget.closest('form')?.requestSubmit()
        }}
        empty={isLoading ? t('Searching items…') : !error && t('No permitted items found.')}
      >
        {({ title, scope, entity_id }) => (
          <>
            <Icon size={16} aria-hidden />
            <bdi className="truncate">{title || t(linkedKinds[kind][0])}</bdi>
            <span className="ms-auto max-w-1/2 flex-none truncate text-muted">
              <bdi className="block truncate">{scope}</bdi>
            </span>
            {entity_id === chosen?.entity_id && <CheckGlyph className="rd-menu-mark" />}
          </>
        )}
      </SearchList>
    </FormDialog>
  )
}

/** What changes meanwhile does not move the others away from under somebody's finger. */
const findChoices = (search: Parameters<typeof resourceChoices>[0]) =>
  createLivePages(
    async after => {
      // Each page repeats the same search and only “after” moves on. Search results are known by
      // entity_id, so it is copied to id for the paged list.
      const page = await resourceChoices({ ...search, after, __fresh: true })
      return { ...page, rows: page.rows.map(row => ({ ...row, id: row.entity_id })) }
    },
    () => false,
  )
