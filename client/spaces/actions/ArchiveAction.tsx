import { useText } from '#client/spaces/actions/copy.ts'
import { usePlaceActions } from '#client/spaces/actions/usePlaceActions.tsx'
import type { PlaceKind, PlaceOf } from '#client/spaces/data.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'

/** Puts a place away, or brings it back. */
export function ArchiveAction({ kind, place }: { kind: PlaceKind; place: PlaceOf }) {
  const t = useText()
  const { archive, unarchive } = usePlaceActions()
  return place.is_archived ? (
    <PlaceAction icon={RiridaArchiveRestore} label={t('Restore')} onSelect={() => unarchive(kind, place)} />
  ) : (
    <PlaceAction icon={RiridaArchive} label={t('Archive')} onSelect={() => archive(kind, place)} />
  )
}
