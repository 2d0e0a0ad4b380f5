import '#client/office/organization/OrganizationChart.css'
import { useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/organization/copy.ts'
import { UnitDialog } from '#client/office/organization/UnitDialog.tsx'
import type { Organization } from '#client/office/organization/useOrganization.ts'
import { organizationApi } from '#client/office/organizationApi.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { RiridaNetwork } from '#client/ui/icons/RiridaNetwork.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppSegmentedControl } from '#client/ui/kit/AppSegmentedControl.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyState } from '#client/ui/kit/EmptyState.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import {
  newUnit,
  type OrganizationUnit,
  type UnitDraft,
  type UnitNode,
  unitDisplayName,
  unitTree,
} from '#common/office/units.ts'

/** The units of the company, each with what lies below it. */
export function OrganizationChart({ organization }: { organization: Organization }) {
  const t = useText()
  const { formatDate } = useDates()
  const { capabilities, publication, units, workspaceId, reload } = organization
  const [search, setSearch] = useState('')
  const [collapsed, setCollapsed] = useState<ReadonlySet<string>>(new Set())
  const [isPublishedShown, setIsPublishedShown] = useState(false)
  const [edited, setEdited] = useState<UnitDraft | null>(null)
  const [isPublishing, setIsPublishing] = useState(false)
  const isPublished = !!publication && (isPublishedShown || !capabilities.edit)
  const mayEdit = capabilities.edit && !isPublished
  const shown = isPublished ? publication.snapshot.units : units
  const tree = unitTree(shown, search)
  const hasUnits = shown.some(({ archived }) => !archived)

  const toggle = (id: string) => {
    const next = new Set(collapsed)
    if (!next.delete(id)) next.add(id)
    setCollapsed(next)
  }
  async function publish() {
    setIsPublishing(true)
    const isPublished = await attempt(() => organizationApi.publishChart({ workspace_id: workspaceId }), {
      done: t('Changes saved'),
      failed: t('Changes were not saved'),
    })
    if (isPublished) reload()
    setIsPublishing(false)
  }
  const addUnit = (parentId = '') => setEdited({ ...newUnit, parentId })

  return (
    <>
      <div className="flex flex-wrap items-center gap-md">
        {hasUnits && (
          <RiridaSearchInput
            value={search}
            aria-label={t('Search units')}
            placeholder={t('Search units')}
            className="w-auto flex-[0_1_280px]"
            onChange={event => setSearch(event.target.value)}
          />
        )}
        {publication && capabilities.edit && (
          <AppSegmentedControl
            ariaLabel={t('Chart')}
            value={isPublished ? 'published' : 'working'}
            onValueChange={value => setIsPublishedShown(value === 'published')}
            options={[
              { value: 'working', label: t('Working chart') },
              { value: 'published', label: t('Published') },
            ]}
          />
        )}
        {publication && (
          <span className="text-muted">{t('Published on {0}', formatDate(publication.published_at))}</span>
        )}
        {mayEdit && hasUnits && (
          <span className="ms-auto flex gap-sm">
            <Button variant="outline" busy={isPublishing} onClick={() => void publish()}>
              {t('Publish')}
            </Button>
            <Button onClick={() => addUnit()}>
              <RiridaPlus size={16} />
              {t('Add unit')}
            </Button>
          </span>
        )}
      </div>
      {tree.length > 0 && (
        <ul className="organization-units" aria-label={t('Chart')}>
          {tree.map(node => (
            <Unit
              key={node.unit.id}
              node={node}
              isOpen={id => !!search.trim() || !collapsed.has(id)}
              onToggle={toggle}
              onEdit={mayEdit ? setEdited : undefined}
              onAddBelow={mayEdit ? addUnit : undefined}
            />
          ))}
        </ul>
      )}
      {hasUnits && !tree.length && <p className="text-muted">{t('No unit fits. Try another name or code.')}</p>}
      {!hasUnits && (
        <EmptyState
          icon={RiridaNetwork}
          title={t('No chart yet')}
          description={
            mayEdit
              ? t('Begin with what stands at the top, such as the management, and add what lies below it.')
              : t('The owner and the head of Systems and Procedures draw it.')
          }
          action={mayEdit && <Button onClick={() => addUnit()}>{t('Add unit')}</Button>}
        />
      )}
      {edited && <UnitDialog unit={edited} organization={organization} onClose={() => setEdited(null)} />}
    </>
  )
}

interface UnitProps {
  node: UnitNode<OrganizationUnit>
  isOpen: (id: string) => boolean
  onToggle: (id: string) => void
  // Missing for whoever may not do it.
  onEdit?: (unit: OrganizationUnit) => void
  onAddBelow?: (id: string) => void
}

function Unit({ node: { unit, children }, ...props }: UnitProps) {
  const t = useText()
  const { language } = useLanguage()
  const { everybody, teams } = useMemberDirectory()
  const { isOpen, onToggle, onEdit, onAddBelow } = props
  const name = unitDisplayName(unit, language)
  const [head] = unit.headEmail ? findProfiles(everybody, [unit.headEmail]) : []
  const attached = teams.filter(({ id }) => unit.teamIds.includes(id))
  return (
    <li>
      <div className="organization-unit">
        <div className="organization-unit-name">
          <strong>
            <bdi>{name}</bdi>
          </strong>
          <bdi dir="ltr" className="text-muted">
            {unit.code}
          </bdi>
          {children.length > 0 && (
            <button
              type="button"
              className="organization-unit-toggle rd-touch"
              aria-expanded={isOpen(unit.id)}
              onClick={() => onToggle(unit.id)}
            >
              <RiridaChevronDown size={14} />
              {children.length === 1 ? t('{0} subunit', 1) : t('{0} subunits', children.length)}
            </button>
          )}
          {onEdit && (
            <span className="organization-unit-tools">
              <RiridaIconButton label={t('Edit {0}', name)} onClick={() => onEdit(unit)}>
                <RiridaPencil size={14} />
              </RiridaIconButton>
              <RiridaIconButton label={t('Add a unit below {0}', name)} onClick={() => onAddBelow?.(unit.id)}>
                <RiridaPlus size={14} />
              </RiridaIconButton>
            </span>
          )}
        </div>
        <span className="organization-unit-head">
          {head ? (
            <>
              <PersonAvatar profile={head} size={20} />
              <bdi className="truncate" title={unit.headEmail}>
                {personName(head)}
              </bdi>
            </>
          ) : (
            <span className="text-muted">{t('Vacant post')}</span>
          )}
        </span>
        {unit.description && (
          <p dir="auto" className="text-muted ltr:text-left rtl:text-right">
            {unit.description}
          </p>
        )}
        {attached.length > 0 && (
          <details>
            <summary>{attached.length === 1 ? t('{0} team', 1) : t('{0} teams', attached.length)}</summary>
            {attached.map(({ name }) => name).join(', ')}
          </details>
        )}
      </div>
      {children.length > 0 && isOpen(unit.id) && (
        <ul>
          {children.map(child => (
            <Unit key={child.unit.id} node={child} {...props} />
          ))}
        </ul>
      )}
    </li>
  )
}
