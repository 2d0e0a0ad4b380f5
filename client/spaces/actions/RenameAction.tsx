import { EditRequestAction } from '#client/sharing/shared/EditRequestAction.tsx'
import { useApprovedRename } from '#client/sharing/shared/useApprovedRename.ts'
import { useText } from '#client/spaces/actions/copy.ts'
import { usePlaceActions } from '#client/spaces/actions/usePlaceActions.tsx'
import { changePlace, type PlaceKind, type PlaceOf } from '#client/spaces/data.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'

interface RenameActionProps {
  kind: PlaceKind
  place: PlaceOf
  /** Their role lets the person do it. */
  canManage: boolean
  /** Others can ask for it here. */
  isAskable?: boolean
}

/** Also for somebody who was allowed to change this one place. */
export function RenameAction({ kind, place, canManage, isAskable }: RenameActionProps) {
  const t = useText()
  const { rename } = usePlaceActions()
  const renameApproved = useApprovedRename(kind, place.id, !canManage)
  const save = canManage ? (name: string) => changePlace(kind, place, { name }) : renameApproved
  if (!save) return isAskable && <EditRequestAction kind={kind} id={place.id} />
  return <PlaceAction icon={RiridaPencil} label={t('Rename')} onSelect={() => rename(kind, place, save)} />
}
