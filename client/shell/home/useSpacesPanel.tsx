import { memo } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/shell/home/copy.ts'
import type { HomePanel } from '#client/shell/home/HomePanels.tsx'
import { HomeGlyph, HomeRow } from '#client/shell/home/HomeRow.tsx'
import { spacePath } from '#client/shell/shared/searchResultPath.ts'
import { showSpaceDialog } from '#client/spaces/shared/spaceDialogs.ts'
import { useHierarchy } from '#client/spaces/shared/useHierarchy.ts'
import { useSpaceSummary } from '#client/spaces/shared/useSpaceSummary.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Counts } from '#common/core/search.ts'

/** A phone waits for it with the rest of the page. */
const PhoneTree = lazyPage(() => import('#client/shell/home/PhoneTree.tsx'), 'PhoneTree')

/** The spaces of the workspace with what is to do in them. On a phone, which has no sidebar, they open onto their lists. */
export function useSpacesPanel(workspaceId: string, openTasks: Counts | undefined): HomePanel {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { canManageSpaces } = useWorkspaceAccess()
  const { spaces, shared, isLoading, error, reload } = useHierarchy()
  const summaryOf = useSpaceSummary(openTasks)
  const { isFavorite } = useFavorites('spaces')

  const starred = spaces.toSorted((one, other) => Number(isFavorite(other.space.id)) - Number(isFavorite(one.space.id)))
  const rows = starred.map(contents => (
    <PlaceRow key={contents.space.id} type="SPACE" place={contents.space} detail={summaryOf(contents)} />
  ))
  // Whoever was let into a list alone sees no space around it.
  const alone = shared.map(list => <PlaceRow key={list.id} type="LIST" place={list} detail={t('List')} />)
  return {
    title: t('Spaces'),
    count: spaces.length + shared.length,
    isLoading: isLoading && !spaces.length,
    retry: !!error && !isPhone && !spaces.length && !shared.length && reload,
    body: isPhone ? (
      <PhoneTree />
    ) : rows.length || alone.length ? (
      [...rows, ...alone]
    ) : (
      <p className="home-hint">{t('There are no spaces yet.')}</p>
    ),
    add: canManageSpaces && (
      <RiridaIconButton label={t('Create Space')} onClick={() => showSpaceDialog({ asks: 'new space', workspaceId })}>
        <RiridaPlus size={16} />
      </RiridaIconButton>
    ),
  }
}

interface PlaceRowProps {
  type: 'SPACE' | 'LIST'
  place: RecordOf<'Space' | 'List'>
  detail: string
}

/** There may be many, and the page is drawn again with every answer that arrives. */
const PlaceRow = memo(function PlaceRow({ type, place, detail }: PlaceRowProps) {
  const { id, name } = place
  return (
    <HomeRow
      to={type === 'SPACE' ? spacePath({ space_id: id }) : createPageUrl('ListView', { list_id: id })}
      icon={
        <HomeGlyph>
          <EntityIcon entity={place} type={type} size={16} />
        </HomeGlyph>
      }
      title={name}
      detail={detail}
    />
  )
})
