/*
 * Lets people browse all templates by collection, kind, category and search, and hands the pressed
 * one to the caller. The four choices are kept as state here, and the rest is worked out from them
 * on each render: first the collection that really shows, then its pool of items, then the
 * matches. Saved templates may arrive late or fail to load. The built-in ones stay usable
 * meanwhile, and a notice offers to try again.
 */
import { type ReactNode, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/templates/copy.ts'
import { findTemplates } from '#client/templates/findTemplates.ts'
import { TemplateCards } from '#client/templates/TemplateCards.tsx'
import { templateKey } from '#client/templates/templateIdentity.ts'
import { TemplateIdentityIcon } from '#client/templates/TemplateIdentityIcon.tsx'
import { templateKindLabel } from '#client/templates/templateKinds.ts'
import { RiridaLayers } from '#client/ui/icons/RiridaLayers.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { TEMPLATE_KINDS, type TemplateItem, type TemplateKind } from '#common/templates/catalogue.ts'

/** Those that show first, since they show best what templates can do. */
const FEATURED_TEMPLATES = [
  'list/software-1',
  'space/marketing',
  'workspace/projects',
  'list/social',
  'task/design-0',
  'form/project_intake',
]

/**
 * The state holds the one that was picked, which can differ from the one that shows: a filter
 * turns featured into all.
 */
type Collection = 'featured' | 'saved' | 'all'

interface TemplateGalleryProps {
  /** Those that people have saved, and then the built-in ones. */
  items: readonly TemplateItem[]
  /**
   * Read once, as the starting state, so a later change of it has no effect. If it is set, the
   * gallery opens on all templates of that kind instead of the featured ones.
   */
  initialKind?: TemplateKind
  onSelect: (item: TemplateItem) => void
  /** What else there is to say and do about one. */
  below: (item: TemplateItem) => ReactNode
  /** Saved templates are still missing. */
  isLoading: boolean
  /** Why they are. */
  error: unknown
  /**
   * Called from the notice that shows, in whichever collection, while there is an error.
   */
  reload: () => void
}

/** All templates, and the ways to find one among them. */
export function TemplateGallery(props: TemplateGalleryProps) {
  const { items, initialKind, onSelect, below, isLoading, error, reload } = props
  const t = useText()
  const { language } = useLanguage()
  const { canEditTasks } = useWorkspaceAccess()
  const [collection, setCollection] = useState<Collection>('featured')
  const [kind, setKind] = useState<TemplateKind | undefined>(initialKind)
  // Empty means all categories. The select shows that as the value "all" and turns it back into an
  // empty string.
  const [group, setGroup] = useState('')
  const [search, setSearch] = useState('')

  // Spaces alone in the search do not count, so they do not push people out of the featured ones.
  const isNarrowed = !!(kind || group || search.trim())
  // Whoever looks for something means all of them.
  const shownCollection = collection === 'featured' && isNarrowed ? 'all' : collection
  // Items with a savedId are the ones that people have saved, as built-in ones have none.
  const saved = items.filter(({ savedId }) => savedId)
  // Featured templates keep the order of their own list, not that of the items. A key that matches
  // no item gives an empty array, which flatMap drops, so a template that is gone from the
  // catalogue leaves no hole.
  const pool = {
    featured: FEATURED_TEMPLATES.flatMap(key => items.find(item => templateKey(item) === key) ?? []),
    saved,
    all: items,
  }[shownCollection]
  // All filters apply together. With the kind list and the search "bug", a space that matches the
  // word is found first and then dropped for its kind.
  const found = findTemplates(pool, { search, group }, language).filter(item => !kind || item.kind === kind)
  // Taken from all items and not from the pool, so the choices stay the same when the collection
  // changes. Items without a group add nothing. Since each name comes from some item, the search
  // for its icon in the select below is sure to find one.
  const groups = [...new Set(items.flatMap(item => item.group ?? []))]

  /** Nobody knows how many people have saved that could not be read. */
  const isCounted = shownCollection !== 'saved' || !(isLoading || error)

  // Leaves the collection as it is. Somebody who picked Featured and then searched was shown all,
  // and is back at Featured after this.
  function clear() {
    setKind(undefined)
    setGroup('')
    setSearch('')
  }

  // An empty result has two meanings. With a filter set, it offers to clear the filters. Without
  // one, it says that nothing has been saved yet, but not while the saved templates are loading or
  // have failed, when that is still unknown.
  return (
    <div className="template-gallery">
      <div className="template-filters">
        <SegmentedControl
          ariaLabel={t('Templates')}
          value={shownCollection}
          onValueChange={next => {
            // The filters have to go here, since any left over would turn featured into all at
            // once and the press would seem to do nothing.
            if (next === 'featured') clear()
            // The row of kinds is hidden in this collection, so a kind left set would go on
            // filtering with no chip there to undo it. Category and search stay, as their controls
            // remain in sight.
            if (next === 'saved') setKind(undefined) // all of them are tasks
            setCollection(next)
          }}
          options={[
            { value: 'featured', label: t('Featured'), icon: RiridaStar },
            { value: 'saved', label: t('Saved'), icon: RiridaLayers },
            { value: 'all', label: t('All'), icon: RiridaTemplates },
          ]}
        />
        <RiridaSearchInput
          aria-label={t('Search templates')}
          placeholder={t('Search templates')}
          value={search}
          onChange={event => setSearch(event.target.value)}
        />
        <Select value={group || 'all'} onValueChange={next => setGroup(next === 'all' ? '' : next)}>
          <SelectTrigger aria-label={t('Work category')}>
            <SelectValue />
          </SelectTrigger>
          <SelectContent>
            <SelectItem value="all">{t('All categories')}</SelectItem>
            {groups.map(name => (
              <SelectItem key={name} value={name}>
                <span className="flex items-center gap-sm">
                  <TemplateIdentityIcon item={items.find(({ group }) => group === name)!} size={20} />
                  {name}
                </span>
              </SelectItem>
            ))}
          </SelectContent>
        </Select>
        <output className="type-caption text-muted">
          {isCounted && (found.length === 1 ? t('1 template') : t('{0} templates', found.length))}
        </output>
      </div>
      {shownCollection !== 'saved' && (
        <fieldset aria-label={t('What it makes')} className="flex flex-wrap gap-xs">
          {TEMPLATE_KINDS.map(each => (
            <Chip key={each} aria-pressed={kind === each} onClick={() => setKind(kind === each ? undefined : each)}>
              {templateKindLabel(each, language)}
            </Chip>
          ))}
        </fieldset>
      )}
      {!!error && <Notice onRetry={reload}>{t('The saved templates could not be read.')}</Notice>}
      {found.length > 0 && (
        <TemplateCards catalog label={t('Templates')} items={found} onSelect={onSelect} below={below} />
      )}
      {shownCollection === 'featured' && (
        <Button variant="ghost" className="justify-self-start" onClick={() => setCollection('all')}>
          {t('Show all ({0})', items.length)}
        </Button>
      )}
      {!found.length &&
        (isNarrowed ? (
          <AppEmptyState
            title={t('No matching templates')}
            action={
              <Button variant="outline" onClick={clear}>
                {t('Clear filters')}
              </Button>
            }
          />
        ) : (
          isCounted && (
            <AppEmptyState
              title={t('There is no saved template yet')}
              description={canEditTasks && t('Save a task as a template, and it is here for the next one like it.')}
            />
          )
        ))}
    </div>
  )
}
