import { type ComponentProps, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordFilterPanel } from '#client/crm/records/list/RecordFilterPanel.tsx'
import type { RecordView } from '#client/crm/records/list/recordView.ts'
import { SavedViewsPanel } from '#client/crm/records/list/SavedViewsPanel.tsx'
import { useLayouts } from '#client/crm/records/list/useLayouts.ts'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { RiridaBoard } from '#client/ui/icons/RiridaBoard.ts'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { RiridaRows } from '#client/ui/icons/RiridaRows.ts'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaSort } from '#client/ui/icons/RiridaSort.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type CrmField, fieldTitle, isSorted } from '#common/crm/records/fields.ts'
import type { RecordFigures } from '#common/crm/records/list/functions.ts'
import type { RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import type { RecordLayout } from '#common/crm/records/list/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

interface RecordCommandsProps {
  kind: CrmRecordKind
  layout: RecordLayout
  view: RecordView
  onChange: (patch: Partial<RecordView>) => void
  search: RecordSearch
  onSearch: (search: RecordSearch) => void
  places: readonly RecordPlace[]
  figures?: RecordFigures
  /** Those that have a column. */
  fields: readonly CrmField[]
  /** Pipelines and queues that are still in use. */
  known: ReadonlySet<string>
  onBatch: (batch: RecordOf<'CrmBatch'>) => void
}

const icons = { LIST: RiridaList, CARDS: RiridaRows, BOARD: RiridaBoard }

/** Leaves the menu open: people see what comes of it, and go on. */
const stay = (event: Event) => event.preventDefault()
const Choice = (props: ComponentProps<typeof DropdownMenuRadioItem>) => (
  <DropdownMenuRadioItem onSelect={stay} {...props} />
)

/** Which records of a list show, in which order and how. */
export function RecordCommands(props: RecordCommandsProps) {
  const { kind, layout, view, onChange, search, onSearch, places, figures, fields, known, onBatch } = props
  const t = useText()
  const { filters, presentation } = view
  const { owner, closing } = filters
  const { isHidden } = useFieldAccess()
  const tabs = [
    { name: t('All'), count: figures?.all, isOn: !owner && !closing, filter: {} },
    { name: t('Mine'), count: figures?.mine, isOn: owner === 'ME' && !closing, filter: { owner: 'ME' } as const },
    ...(kind === 'DEAL' && !isHidden('expected_close')
      ? [
          {
            name: t('Overdue'),
            count: figures?.overdue,
            isOn: !owner && closing === 'OVERDUE',
            filter: { closing: 'OVERDUE' } as const,
          },
        ]
      : []),
  ]
  const { language } = useLanguage()
  const columns = fields.filter(({ column }) => column !== 'title')
  const layouts = useLayouts(kind)
  const layoutName = new Map(layouts).get(layout)
  const [isSearching, setIsSearching] = useState(false)
  const ViewIcon = icons[layout]
  const { sort } = presentation
  // As the list does it where that field is gone by which somebody has sorted.
  const sorted =
    fields.find(({ column }) => column === sort.field) ?? fields.find(({ column }) => column === 'updatedAt')
  const sortName = sorted && fieldTitle(sorted, language)
  const present = (patch: Partial<typeof presentation>) => onChange({ presentation: { ...presentation, ...patch } })
  const { records: batches } = useRecords('CrmBatch', { limit: 10 })
  const { instant } = useCrmFormatters()
  const { records: views } = useRecords('CrmSavedView', { query: { kind }, sort: 'name' })
  // Named for as long as the list looks like it.
  const lastApplied = views.find(({ id }) => id === view.viewId)
  const isApplied = isSame(
    [layout, filters, presentation],
    [lastApplied?.layout, lastApplied?.filters, lastApplied?.presentation],
  )
  const applied = isApplied ? lastApplied?.name : undefined
  return (
    <div className="record-commands">
      <div className="record-tabs">
        {tabs.map(({ name, count, isOn, filter }) => (
          <Chip
            key={name}
            count={count}
            aria-pressed={isOn}
            onClick={() => onChange({ filters: { ...filters, owner: undefined, closing: undefined, ...filter } })}
          >
            {name}
          </Chip>
        ))}
      </div>
      {isSearching || search.text ? (
        <RiridaSearchInput
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
          autoFocus={isSearching}
          className="record-search"
          aria-label={t('Find by title')}
          placeholder={t('Find by title')}
          maxLength={200}
          value={search.text}
          onChange={event => onSearch({ ...search, text: event.target.value })}
          onBlur={() => setIsSearching(false)}
        />
      ) : (
        <RiridaIconButton label={t('Find by title')} onClick={() => setIsSearching(true)}>
          <RiridaSearch size={16} />
        </RiridaIconButton>
      )}
      <div className="record-ways">
        <Popover>
          <PopoverTrigger>
            <Chip aria-label={applied ? `${t('Saved view')}: ${applied}` : t('Saved view')}>
              <RiridaBookmark size={14} />
              <span>
                {t('Saved view')}
                {applied && (
                  <>
                    : <b dir="auto">{applied}</b>
                  </>
                )}
              </span>
            </Chip>
          </PopoverTrigger>
          <PopoverContent align="end">
            <SavedViewsPanel
              current={{ kind, layout, filters, presentation }}
              appliedId={view.viewId}
              known={known}
              onApply={({ id, layout, filters, presentation }) =>
                onChange({ viewId: id, layout, filters, presentation })
              }
              onSaved={viewId => onChange({ viewId })}
            />
          </PopoverContent>
        </Popover>
        <DropdownMenu>
          <DropdownMenuTrigger>
            <Chip aria-label={`${t('Sort')}: ${sortName}`}>
              <RiridaSort size={14} />
              <span>
                {t('Sort')}: <b>{sortName}</b>
              </span>
            </Chip>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuRadioGroup value={sort.field} onValueChange={field => present({ sort: { ...sort, field } })}>
              {fields.filter(isSorted).map(field => (
                <Choice key={field.name} value={field.column!}>
                  {fieldTitle(field, language)}
                </Choice>
              ))}
            </DropdownMenuRadioGroup>
            <DropdownMenuSeparator />
            <DropdownMenuRadioGroup
              value={sort.direction}
              onValueChange={direction =>
                present({ sort: { ...sort, direction: direction === 'asc' ? 'asc' : 'desc' } })
              }
            >
              <Choice value="asc">{t('Ascending')}</Choice>
              <Choice value="desc">{t('Descending')}</Choice>
            </DropdownMenuRadioGroup>
          </DropdownMenuContent>
        </DropdownMenu>
        <DropdownMenu>
          <DropdownMenuTrigger>
            <Chip aria-label={`${t('View')}: ${layoutName}`}>
              <ViewIcon size={14} />
              <span>
                {t('View')}: <b>{layoutName}</b>
              </span>
            </Chip>
          </DropdownMenuTrigger>
          <DropdownMenuContent align="end">
            <DropdownMenuRadioGroup value={layout} onValueChange={next => onChange({ layout: next as RecordLayout })}>
              {layouts.map(([each, name]) => (
                <DropdownMenuRadioItem key={each} value={each}>
                  {name}
                </DropdownMenuRadioItem>
              ))}
            </DropdownMenuRadioGroup>
            {layout !== 'BOARD' && (
              <>
                <DropdownMenuSeparator />
                <DropdownMenuCheckboxItem
                  checked={!presentation.isFlat}
                  onSelect={stay}
                  onCheckedChange={isGrouped => present({ isFlat: !isGrouped })}
                >
                  {kind === 'DEAL' ? t('Group by stage') : t('Group by status')}
                </DropdownMenuCheckboxItem>
              </>
            )}
            {layout === 'LIST' && (
              <>
                <DropdownMenuSeparator />
                <DropdownMenuLabel>{t('Columns')}</DropdownMenuLabel>
                {columns.map(field => (
                  <DropdownMenuCheckboxItem
                    key={field.name}
                    checked={presentation.columns.includes(field.column!)}
                    onSelect={stay}
                    onCheckedChange={isOn =>
                      present({
                        columns: columns
                          .map(({ column }) => column!)
                          .filter(each => (each === field.column ? isOn : presentation.columns.includes(each))),
                      })
                    }
                  >
                    {fieldTitle(field, language)}
                  </DropdownMenuCheckboxItem>
                ))}
              </>
            )}
            {batches.length > 0 && (
              <>
                <DropdownMenuSeparator />
                <DropdownMenuLabel>{t('Recent batch results')}</DropdownMenuLabel>
                {batches.map(batch => (
                  <DropdownMenuItem key={batch.id} onSelect={() => onBatch(batch)}>
                    {instant(batch.created_date)}
                  </DropdownMenuItem>
                ))}
              </>
            )}
          </DropdownMenuContent>
        </DropdownMenu>
        <Popover>
          <PopoverTrigger>
            <RiridaIconButton label={t('Filters')}>
              <RiridaSliders size={16} />
            </RiridaIconButton>
          </PopoverTrigger>
          <PopoverContent align="end">
            <RecordFilterPanel
              kind={kind}
              places={places}
              filters={filters}
              onChange={next => onChange({ filters: next })}
              search={search}
              onSearch={onSearch}
            />
          </PopoverContent>
        </Popover>
      </div>
    </div>
  )
}
