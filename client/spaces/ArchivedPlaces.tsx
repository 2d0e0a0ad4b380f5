import './shared/cards.css'
import { Link } from 'react-router'
import { useMayOnlyRead } from '#client/sharing/shared/useMayOnlyRead.ts'
import { useReadOnlyLists } from '#client/sharing/shared/useReadOnlyLists.ts'
import { useText } from '#client/spaces/actions/copy.ts'
import { usePlaceActions } from '#client/spaces/actions/usePlaceActions.tsx'
import type { PlaceKind, PlaceOf } from '#client/spaces/data.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { EntityIcon } from '#client/ui/icons/entities/EntityIcon.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { defaultResourcePath } from '#common/access/sharing.ts'

/** The spaces that people have put away, or what they have put away in one of them, with the way back. */
export function ArchivedPlaces({ spaceId }: { spaceId?: string }) {
  const t = useText()
  const readOnlyLists = useReadOnlyLists() // one answer for all of them, who may be many
  const { spaces, folders, lists } = usePlaces()
  const archived = (kind: PlaceKind, places: readonly (PlaceOf & { space_id?: string })[]) =>
    places.flatMap(place => (place.is_archived && place.space_id === spaceId ? [{ kind, place }] : []))
  const rows = [...archived('Space', spaces), ...archived('Folder', folders), ...archived('List', lists)]
  if (!rows.length) return null
  return (
    <section>
      <SectionHeader title={t('Archived')} />
      <ul className="space-lists">
        {rows.map(({ kind, place }) => (
          <li key={place.id} className="space-archived-place">
            <EntityIcon entity={place} type={kind.toLowerCase() as Lowercase<PlaceKind>} size={16} />
            {kind === 'Folder' ? ( // which has no page of its own
              <bdi className="truncate">{place.name}</bdi>
            ) : (
              <Link to={defaultResourcePath(kind, place.id)} className="truncate hover:underline">
                <bdi className="block truncate">{place.name}</bdi>
              </Link>
            )}
            {kind === 'List' ? (
              !readOnlyLists.includes(place.id) && <Restore kind={kind} place={place} />
            ) : (
              <RestoreAround kind={kind} place={place} />
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

interface RestoreProps {
  kind: PlaceKind
  place: PlaceOf
}

const RestoreAround = ({ kind, place }: RestoreProps) =>
  !useMayOnlyRead({ kind, id: place.id }) && <Restore kind={kind} place={place} />

function Restore({ kind, place }: RestoreProps) {
  const t = useText()
  const { unarchive } = usePlaceActions()
  return (
    <Button variant="ghost" size="sm" className="ms-auto" onClick={() => void unarchive(kind, place)}>
      {t('Restore')}
    </Button>
  )
}
